/*
 * Draws the icon that stands for the way a device key is protected, looked up by type in a fixed
 * table.
 */
import Fingerprint from 'lucide-react-native/icons/fingerprint-pattern';
import ScanFace from 'lucide-react-native/icons/scan-face';
import SquareAsterisk from 'lucide-react-native/icons/square-asterisk';
import { BiometricType } from '../../verification/vocabulary/BiometricType';

/**
 * A type without an entry here would leave `Icon` undefined, and React throws when it renders
 * that.
 */
const icons = {
  [BiometricType.FaceId]: ScanFace,
  [BiometricType.TouchId]: Fingerprint,
  [BiometricType.Passcode]: SquareAsterisk,
};

interface Props {
  type: BiometricType;
  size: number;
  color: string;
}

/** What guards the phone's key, at a glance. */
export const KeyPicture = ({ type, size, color }: Props) => {
  const Icon = icons[type];
  return <Icon size={size} strokeWidth={1.5} color={color} />;
};
