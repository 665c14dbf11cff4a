/*
 * Shows the switch for confirmation with this device, in one version for face or fingerprint and
 * one for the passcode. Both versions take their state and `change` from `useKeyBinding` and hand
 * them to `BindingView`, which keeps no state of its own. A tap travels up through `onChange`, and
 * the result comes back down as `isOn` and `isBusy`.
 */
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getVerifyIcon } from '@/account/screens/passkey/getVerifyIcon';
import { BiometricType } from '@/account/verification/vocabulary/BiometricType';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { keyTypeOf } from './deviceKey';
import { useKeyBinding } from './useKeyBinding';

interface Props {
  /**
   * Only chooses the icon. What the switch turns on depends on the caller's `onChange`.
   */
  type: BiometricType;
  /** Label of the switch. */
  label: string;
  isOn: boolean;
  /**
   * While true, a ring appears beside the switch and the switch is disabled, so that a second
   * change can't begin before the first has ended.
   */
  isBusy: boolean;
  /**
   * Receives the value that the user asks for. The caller must pass it back as `isOn` once it
   * holds.
   */
  onChange: (isOn: boolean) => void;
  /** Explanation below the switch. */
  text: string;
}

/** A switch that lets the user confirm with this device, and an explanation. */
export const BindingView = ({ type, label, isOn, isBusy, onChange, text }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  // Added to the bottom padding, so that the text can scroll clear of the system's bar: an inset
  // of 34 gives 34 + 24 = 58.
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}>
      <View aria-hidden style={style.icon}>
        {getVerifyIcon(type, { size: 56, strokeWidth: 1.5, color: accent })}
      </View>
      <View style={style.row}>
        <Text style={style.label}>{label}</Text>
        {isBusy && <LoadingRing size={20} color={accent} />}
        <VelkorSwitch aria-label={label} value={isOn} disabled={isBusy} onValueChange={onChange} />
      </View>
      <Text style={style.text}>{text}</Text>
    </ScrollView>
  );
};

/**
 * The icon's radius of 64 is half its side of 128, which makes it a circle. `flex: 1` gives the
 * label the rest of the row, so the ring and the switch stay at its end.
 */
const styles = createStyles((t) => ({
  content: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 32, gap: 24 },
  icon: {
    alignSelf: 'center',
    width: 128,
    height: 128,
    borderRadius: 64,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bgSub,
  },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgInfo,
  },
  label: { flex: 1, ...font.large, color: t.accent },
  text: { ...font.body, color: t.secondary },
}));

/** Turns sign-in and confirmation by face or fingerprint on and off. `onBound` is only called after turning it on. */
export const BiometricsBindingView = ({ onBound }: { onBound: () => void }) => {
  const st = useStr();
  const { feature, supportType, isOn, isBusy, change } = useKeyBinding(onBound);
  return (
    <BindingView
      type={keyTypeOf(supportType)}
      label={st('biometrics_switch', { feature })}
      isOn={isOn}
      isBusy={isBusy}
      onChange={change}
      text={st('biometrics_about_text', { feature })}
    />
  );
};

/**
 * Turns confirmation by passcode on and off, for devices whose sensors aren't secure enough. `useKeyBinding` detects these
 * devices itself.
 */
export const PasscodeBindingView = ({ onBound }: { onBound: () => void }) => {
  const st = useStr();
  // `feature` and `supportType` aren't needed here, as the icon and the texts are fixed for the
  // passcode.
  const { isOn, isBusy, change } = useKeyBinding(onBound);
  return (
    <BindingView
      type={BiometricType.Passcode}
      label={st('biometrics_switch_passcode')}
      isOn={isOn}
      isBusy={isBusy}
      onChange={change}
      text={st('biometrics_about_passcode')}
    />
  );
};
