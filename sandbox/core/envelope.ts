// Simulates the response format of the servers.

/** Response format of all services: code 0 with the data, or an error code. */
export const ok = (data: unknown) => ({ code: 0, message: '', data });

export const fail = (code: number | string, message: string, data: unknown = {}) => ({ code, message, data });
