/*
 * Provides the shared frame for sign-in buttons: the caller supplies icon and title as children,
 * and the frame adds the outline, the busy state and the badge for the last used method.
 */
import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  /** Icon and title. */
  children: ReactNode;
  /** The user's last sign-in method. */
  isLastUsed: boolean;
  /**
   * Only passed on as `aria-busy`. It does not disable the button here, so `onPress` still has to
   * cope with a second press.
   */
  isBusy?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Outlined button of a sign-in method, with a badge on the last one used. */
export const SignInMethodButton = ({ children, isLastUsed, isBusy, onPress, style }: Props) => {
  const st = useStr();
  const defaultStyle = useStyle(styles);
  // The caller's `style` follows the default one, so it can replace single values such as the
  // border colour.
  return (
    <TouchableOpacity aria-busy={isBusy} onPress={onPress} style={[defaultStyle.button, style]}>
      {children}
      {isLastUsed && (
        <View style={defaultStyle.badge}>
          <Text style={defaultStyle.badgeText}>{st('sign_last_used')}</Text>
        </View>
      )}
    </TouchableOpacity>
  );
};

/**
 * The badge is positioned absolutely, so it takes no room from the centred content. `top: -9`
 * lifts it over the upper border, and `end` follows the writing direction.
 */
const styles = createStyles((t) => ({
  button: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.frame,
  },
  badge: {
    position: 'absolute',
    top: -9,
    end: 12,
    paddingHorizontal: 8,
    paddingVertical: 1,
    borderRadius: corner.tag,
    backgroundColor: t.accent,
  },
  badgeText: { ...font.tag, color: t.bg },
}));
