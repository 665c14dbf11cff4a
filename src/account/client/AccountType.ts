/** Types of addresses that identify an account, as named by the servers. Sign-in forms use `AccountCode`. */
export const AccountType = { phoneNumber: 'phone_number', email: 'email' } as const;
export type AccountType = (typeof AccountType)[keyof typeof AccountType];

/** Derives unknown types from the address, which may be masked. */
export const accountTypeOf = (accountType: string, address: string): AccountType | 'unknown' => {
  const knownValue = Object.values(AccountType).find((knownType) => knownType === accountType);
  if (knownValue) return knownValue;
  if (address.includes('@', 1)) return AccountType.email;
  return /^\+?[\d\s*-]+$/.test(address) ? AccountType.phoneNumber : 'unknown';
};
