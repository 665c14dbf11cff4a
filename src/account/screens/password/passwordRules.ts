import type { PlainMessageId } from '@/base/texts/translate';

interface PasswordRule {
  text: PlainMessageId;
  isMet: (password: string) => boolean;
}

/** Shown below the field for a new password, which must meet all of them. */
export const passwordRules: PasswordRule[] = [
  { text: 'password_rule_length', isMet: (password) => password.length >= 8 && password.length <= 64 },
  {
    text: 'password_rule_letters',
    isMet: (password) => /\p{Ll}/u.test(password) && /\p{Lu}/u.test(password),
  },
  { text: 'password_rule_digit', isMet: (password) => /\d/.test(password) },
];
