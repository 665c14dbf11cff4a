/** Whether the user has closed the system's share dialog, which is no error. */
export const isCallOff = (error: unknown) => error instanceof DOMException && error.name === 'AbortError';
