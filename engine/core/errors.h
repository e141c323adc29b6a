// What misuse of the library throws. The engine catches these around every callback, logs them and goes on.
#pragma once

#include <stdexcept>
#include <string>

namespace engine {

class Error : public std::runtime_error {  // also the general error
public:
    using std::runtime_error::runtime_error;
};

// An error about one argument; `Parameter` is its name, empty when the message says it all.
class ArgumentError : public Error {
public:
    explicit ArgumentError(const std::string& message, std::string parameter = "")
        : Error(message), _parameter(std::move(parameter)) {}
    const std::string& Parameter() const { return _parameter; }

private:
    std::string _parameter;
};
class ArgumentNullError : public ArgumentError {
public:
    explicit ArgumentNullError(const std::string& parameter)
        : ArgumentError("Value cannot be null: " + parameter, parameter) {}
};
class ArgumentOutOfRangeError : public ArgumentError {
public:
    explicit ArgumentOutOfRangeError(const std::string& parameter, const std::string& message = "")
        : ArgumentError(message.empty() ? "Argument out of range: " + parameter : message, parameter) {}
};

#define ENGINE_ERROR(Name)      \
    class Name : public Error { \
    public:                     \
        using Error::Error;     \
    }
ENGINE_ERROR(IndexOutOfRangeError);
ENGINE_ERROR(KeyNotFoundError);
ENGINE_ERROR(InvalidOperationError);
ENGINE_ERROR(InvalidCastError);
ENGINE_ERROR(FormatError);
ENGINE_ERROR(NotSupportedError);
ENGINE_ERROR(NotImplementedError);
ENGINE_ERROR(NullReferenceError);  // an empty reference was used
ENGINE_ERROR(OverflowError);
ENGINE_ERROR(MissingConstructorError);
#undef ENGINE_ERROR

}  // namespace engine
