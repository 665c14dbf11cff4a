import Info from 'lucide-react-native/icons/info';
import { Text, View } from 'react-native';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { useBiometricBound } from '@/account/deviceKeys/useBiometricBound';
import { useSupportBiometricAuthForTrelm } from '@/account/deviceKeys/useSupportBiometricAuthForTrelm';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { openWalletBiometricAuthSheet } from '@/onchain/screens/gate/walletGate';
import { useWalletColors } from '@/onchain/views/brand';

const bind = () =>
  openWalletBiometricAuthSheet({
    // With `fromPage`, whatever its value, the page returns here afterwards.
    onConfirmPress: () => navigate('BiometricsAuth', { fromPage: 'tlerm_my_wallet' }),
  });

/**
 * Banner in the on-chain wallet, whose operations the user has to confirm with the phone's fingerprint, face or passcode. It is
 * shown until the user has enabled that, and only on phones that support it.
 */
export const PhoneKeyBanner = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { amber: color, amberGround: backgroundColor } = useWalletColors();
  const isFocused = usePageFocused();
  const isBound = useBiometricBound(isFocused);
  const { isSupportTrelm: isSupported } = useSupportBiometricAuthForTrelm(isFocused);
  // `isBound` is undefined while loading.
  if (isBound !== false || !isSupported) return null;
  // Devices on this list protect the key by their passcode, as their sensors aren't trusted.
  const instructions = BiometryUtils.isDeviceInPasscodeList()
    ? 'trade_wallet_passcode_enable_to_use'
    : 'trade_wallet_biometric_enable_to_use';
  return (
    <TouchableOpacity onPress={bind} style={[style.banner, { backgroundColor }]}>
      <Info size={16} color={color} />
      <Text style={[style.text, { color }]}>{st(instructions)}</Text>
      <View style={style.action}>
        <Text style={[style.actionText, { color }]}>{st('trade_wallet_swap_enable_biometric')}</Text>
        <ForwardArrow size={14} color={color} />
      </View>
    </TouchableOpacity>
  );
};

const styles = createStyles(() => ({
  banner: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginBottom: 16,
    padding: 12,
    borderRadius: corner.card,
  },
  text: { flex: 1, ...font.label },
  action: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  actionText: { ...font.label, fontWeight: '600' },
}));
