/** Whether the user has closed the system's list of apps: that is no failure. */
export const isCallOff = (error: unknown) => error instanceof DOMException && error.name === 'AbortError';
