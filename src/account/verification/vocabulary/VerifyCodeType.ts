import { named } from '@/network/named';

/** The ways in which a code can be sent. */
export const VerifyCodeType = named('sms', 'voice', 'email');
export type VerifyCodeType = keyof typeof VerifyCodeType;
