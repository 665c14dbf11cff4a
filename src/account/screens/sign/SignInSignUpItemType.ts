import { named } from '@/network/named';

/** The ways into an account. They lie on phones by these names. */
export const SignInSignUpItemType = named(
  'phone',
  'email',
  'apple',
  'facebook',
  'google',
  'line',
  'telegram',
);
export type SignInSignUpItemType = keyof typeof SignInSignUpItemType;
