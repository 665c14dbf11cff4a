/*
 * Draws the sign of an amount as a pressable plus or minus. It keeps no state: the caller owns the
 * sign and must flip it in `onPress`, as `StopLevelFields` does with `isLoss`.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** Toggles the sign of an amount, as numeric keyboards of phones have no minus. */
export const SignButton = ({ isMinus, onPress }: { isMinus: boolean; onPress: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <TouchableOpacity
      aria-label={st(isMinus ? 'running_stop_sign_loss' : 'running_stop_sign_gain')}
      onPress={onPress}
      style={style.button}
    >
      <Text style={[style.sign, isMinus ? style.loss : style.profit]}>{isMinus ? '−' : '+'}</Text>
    </TouchableOpacity>
  );
};

/**
 * The negative end margin pulls whatever follows the button 16 units closer, while the button
 * itself stays 44 wide.
 */
const styles = createStyles((t) => ({
  button: { width: 44, height: 44, marginEnd: -16, alignItems: 'center', justifyContent: 'center' },
  sign: { ...font.title, fontWeight: '600' },
  profit: { color: t.increase },
  loss: { color: t.decrease },
}));
