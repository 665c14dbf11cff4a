/*
 * Draws a line icon in the theme's accent colour on a round background, chosen by the `method`
 * prop.
 */
import Fingerprint from 'lucide-react-native/icons/fingerprint-pattern';
import KeyRound from 'lucide-react-native/icons/key-round';
import MailCheck from 'lucide-react-native/icons/mail-check';
import { View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/**
 * The keys are also the type of the `method` prop, so a new entry here is all that a further
 * method needs.
 */
const icons = { passkey: KeyRound, biometrics: Fingerprint, link: MailCheck };

/** Icon of the verification method. `link` is a confirmation link, sent by email or SMS. */
export const VerificationMethodIcon = ({ method }: { method: keyof typeof icons }) => {
  const style = useStyle(styles);
  const { accent: color } = useTheme();
  const Icon = icons[method];
  // Hidden from screen readers, so the text around it has to name the method.
  return (
    <View aria-hidden style={style.disc}>
      <Icon size={48} strokeWidth={1.5} color={color} />
    </View>
  );
};

/**
 * The radius is half of 112, which makes the square a circle.
 */
const styles = createStyles((t) => ({
  disc: {
    width: 112,
    height: 112,
    borderRadius: 56,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bgSub,
  },
}));
