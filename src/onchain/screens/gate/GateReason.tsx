/*
 * Shows a fingerprint icon on a colored disc above a centered explanation. It has no state or
 * actions, so the surrounding sheet has to provide the buttons.
 */
import Fingerprint from 'lucide-react-native/icons/fingerprint-pattern';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useWalletColors } from '@/onchain/views/brand';

/** Explains why operations should be confirmed with this device. */
export const GateReason = () => {
  const st = useStr();
  const style = useStyle(styles);
  // `amberGround` is renamed so that it can be used directly as the style property. It comes from
  // a hook, and is therefore added at rendering instead of in `styles`, which gets just `t`.
  const { amber, amberGround: backgroundColor } = useWalletColors();
  return (
    <View style={style.column}>
      <View style={[style.disc, { backgroundColor }]}>
        <Fingerprint size={40} color={amber} />
      </View>
      <Text style={style.text}>{st('onchain_gate_text')}</Text>
    </View>
  );
};

/**
 * The radius of 40 is half of the 80 in width and height, which makes the square a circle.
 */
const styles = createStyles((t) => ({
  column: { alignItems: 'center', gap: 16, paddingTop: 8 },
  disc: { width: 80, height: 80, borderRadius: 40, alignItems: 'center', justifyContent: 'center' },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
}));
