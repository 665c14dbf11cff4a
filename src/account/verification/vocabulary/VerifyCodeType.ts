import { named } from '@/network/named';

/** Ways to send a code. */
export const VerifyCodeType = named('sms', 'voice', 'email');
export type VerifyCodeType = keyof typeof VerifyCodeType;
