import { type StyleProp, Text, type TextStyle } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { isLossPaidByBonus, leaderShareRatioOf } from '@/futures/oneClick/profits';

interface Props {
  order: OneClickOrder;
  style?: StyleProp<TextStyle>;
}

/** Explains why the user's profit differs from that of the position: it is copied, or paid with a bonus. */
export const ProfitShareNote = ({ order, style }: Props) => {
  const st = useStr();
  const num = useNum();
  const { note } = useStyle(styles);
  // `NaN` if the position is copied, but the leader's share unknown.
  const leaderShare = leaderShareRatioOf(order);
  return (
    <>
      {leaderShare !== 0 && (
        <Text style={[note, style]}>
          {st('one_click_given_share', { percent: num(leaderShare, { style: 'percent', precision: 2 }) })}
        </Text>
      )}
      {isLossPaidByBonus(order) && <Text style={[note, style]}>{st('one_click_bonus_bears')}</Text>}
    </>
  );
};

const styles = createStyles((t) => ({ note: { ...font.label, color: t.secondary } }));
