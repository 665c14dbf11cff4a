/*
 * Draws the sign-in button of one external provider and runs the whole sign-in when it is pressed.
 * The provider's type selects the icon and the pair of text ids, and `isSignUp` selects the text
 * of the pair, the reported event and the kind of session. A single busy flag blocks a second
 * start, shows the loading ring and is what a parent reads through the ref. Errors don't reach
 * this component, because the sign-in function shows them itself.
 */
import Apple from 'lucide-react-native/icons/apple';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Send from 'lucide-react-native/icons/send';
import { type Ref, useImperativeHandle, useState } from 'react';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { SignInMethodButton } from '@/account/screens/sign/components/SignInMethodButton';
import { lastSignInMethod } from '@/account/screens/sign/initialEntry';
import type { ThirdAccountType } from '@/account/verification/vocabulary/ThirdAccountType';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { FacebookIcon } from '@/component/icon/siteMarks';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { report } from '@/network/report/analytics';
import { useThirdSign } from './signWithExternalAccount';

/**
 * Each arc has its own color and starts where the one before it ends: the third runs from (4.2,
 * 16.5) by (13.6, 2.4) to (17.8, 18.9), the start of the fourth. Moving one of these points means
 * changing both neighbors.
 */
const GoogleMark = ({ size }: { size: number }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" fill="none" strokeWidth={4}>
    <Path d="M18.4 6.6A9 9 0 0 0 4.2 7.5" stroke="#EA4335" />
    <Path d="M4.2 7.5a9 9 0 0 0 0 9" stroke="#FBBC05" />
    <Path d="M4.2 16.5a9 9 0 0 0 13.6 2.4" stroke="#34A853" />
    <Path d="M17.8 18.9A9 9 0 0 0 21 12h-9" stroke="#4285F4" />
  </Svg>
);

/** Icons in the color of the text. Google's logo has several colors: see `GoogleMark`. */
const icons = { apple: Apple, facebook: FacebookIcon, line: MessageCircle, telegram: Send };

/** Ids of the button's text for signing in and for signing up. */
const titles = {
  apple: ['sign.in.entrance.apple', 'sign_up_entrance_apple'],
  facebook: ['sign_in_entrance_facebook', 'sign_up_entrance_facebook'],
  google: ['sign.in.entrance.google', 'sign_up_entrance_google'],
  line: ['sign_in_entrance_line', 'sign_up_entrance_line'],
  telegram: ['sign_in_entrance_telegram', 'sign_up_entrance_telegram'],
} as const;

/**
 * The three style props are collected as `styleProps` and go to the button, its text and the
 * icon's wrapper.
 */
interface Props {
  ref?: Ref<{ getLoading: () => boolean }>;
  type: ThirdAccountType;
  isSignUp: boolean;
  style?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  iconStyle?: StyleProp<ViewStyle>;
  /** Called first on each press, even while a sign-in is running. */
  onActionPress?: () => void;
}

/** Button to sign in or sign up with an external provider. */
export const ThirdSignButtonComponent = ({ ref, type, isSignUp, onActionPress, ...styleProps }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { pureColorReverse } = useTheme();
  const sign = useThirdSign(isSignUp);
  const [isBusy, setBusy] = useState(false);
  // Without a dependency list the handle is rebuilt after each render, so `getLoading` returns the
  // flag of the latest render.
  useImperativeHandle(ref, () => ({ getLoading: () => isBusy }));

  const start = () => {
    onActionPress?.();
    // Reported before the busy check, so presses during a running sign-in count as well.
    report(isSignUp ? 'click_third_auth_sign_up' : 'click_third_auth_sign_in', { type });
    if (isBusy) return;
    setBusy(true);
    // The promise resolves on success, cancellation and shown errors alike, so it needs no catch,
    // and the button becomes usable again in each case.
    void sign(type).finally(() => setBusy(false));
  };
  // `icons` has no entry for Google. Excluding that type first also lets TypeScript accept the
  // lookup.
  const Icon = type === 'google' ? undefined : icons[type];
  return (
    <SignInMethodButton
      isLastUsed={!isSignUp && lastSignInMethod() === type}
      isBusy={isBusy}
      onPress={start}
      style={styleProps.style}
    >
      <View style={styleProps.iconStyle}>
        {Icon ? <Icon size={20} color={pureColorReverse} /> : <GoogleMark size={20} />}
      </View>
      <Text style={[style.title, styleProps.titleStyle]}>{st(titles[type][isSignUp ? 1 : 0])}</Text>
      {isBusy && <LoadingRing size={20} color={pureColorReverse} />}
    </SignInMethodButton>
  );
};

const styles = createStyles((t) => ({
  title: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
}));
