import { stringEnum } from '@/network/stringEnum';

/** Ways to send a code. */
export const VerifyCodeType = stringEnum('sms', 'voice', 'email');
export type VerifyCodeType = keyof typeof VerifyCodeType;
