import { named } from '@/network/named';

/** When a field has its first code sent. */
export const VerifyCodeSendMode = named(
  /** The user presses the button. */
  'manual',
  /** As soon as the field is shown. */
  'auto_s',
  /** When the user comes to the field. */
  'auto_c',
);
export type VerifyCodeSendMode = keyof typeof VerifyCodeSendMode;
