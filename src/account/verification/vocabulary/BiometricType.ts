import { stringEnum } from '@/network/stringEnum';

/** How a device protects its key. On Android, `TouchId` stands for all biometrics. */
export const BiometricType = stringEnum('FaceId', 'TouchId', 'Passcode');
export type BiometricType = keyof typeof BiometricType;
