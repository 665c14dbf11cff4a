/** By what an account is known. */
export const AccountType = { phoneNumber: 'phone_number', email: 'email' } as const;
export type AccountType = (typeof AccountType)[keyof typeof AccountType];
