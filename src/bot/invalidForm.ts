/** What a form can't be sent for, as an error that the user is told. It has no code: nobody needs support for it. */
export const invalidForm = (message: string) => ({ message });
