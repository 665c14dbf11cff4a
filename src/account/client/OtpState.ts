import { stringEnum } from '@/network/stringEnum';

/** Whether the user has bound an authenticator. */
export const OtpState = stringEnum('BOUND', 'UNBOUND');
export type OtpState = keyof typeof OtpState;
