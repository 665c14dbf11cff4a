import { stringEnum } from '@/network/stringEnum';

/** Protection of a device's key. */
export const BiometricType = stringEnum('FaceId', 'TouchId', 'Passcode');
export type BiometricType = keyof typeof BiometricType;
