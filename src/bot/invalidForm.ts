/** What a form can't be sent for, as an error that the user is told. */
export const invalidForm = (message: string) => ({ code: 'INVALID_FORM', message });
