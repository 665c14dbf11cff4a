/** What every service answers: code 0 with the data, or the code of what went wrong. */
export const ok = (data: unknown) => ({ code: 0, message: '', data });

export const fail = (code: number | string, message: string, data: unknown = {}) => ({ code, message, data });
