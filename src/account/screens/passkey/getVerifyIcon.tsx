import Fingerprint from 'lucide-react-native/icons/fingerprint-pattern';
import KeyRound from 'lucide-react-native/icons/key-round';
import ScanFace from 'lucide-react-native/icons/scan-face';
import SquareAsterisk from 'lucide-react-native/icons/square-asterisk';
import type { BiometricType } from '@/account/verification/vocabulary/BiometricType';

interface ImageProps {
  size?: number;
  strokeWidth?: number;
  color?: string;
}

const icons = { FaceId: ScanFace, TouchId: Fingerprint, Passcode: SquareAsterisk };

/** Icon for how a device unlocks a key: by face, fingerprint or passcode. Passkeys have no type, and get the icon of a key. */
export const getVerifyIcon = (type: BiometricType | undefined, imageProps: ImageProps) => {
  const Icon = type ? icons[type] : KeyRound;
  return <Icon strokeWidth={1.75} style={{ flexShrink: 0 }} {...imageProps} />;
};
