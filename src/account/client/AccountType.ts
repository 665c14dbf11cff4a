/** By what an account is known. */
export const AccountType = { phoneNumber: 'phone_number', email: 'email' } as const;
export type AccountType = (typeof AccountType)[keyof typeof AccountType];

/** An address, masked or not, tells by itself what it is, also where a server has a new word for its kind. */
export const accountTypeOf = (told: string, address: string): AccountType | 'unknown' => {
  const known = Object.values(AccountType).find((type) => type === told);
  if (known) return known;
  if (address.includes('@', 1)) return AccountType.email;
  return /^\+?[\d\s*-]+$/.test(address) ? AccountType.phoneNumber : 'unknown';
};
