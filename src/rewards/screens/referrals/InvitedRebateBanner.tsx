/*
 * Turns the base info from the parent into one headline figure. `useInvitationData` derives a list
 * of amounts, the banner takes the first, and the parts of that entry fill the large text and the
 * smaller one beside it. Two taps lead further: the title opens an explanation, and the link goes
 * to `RebateHistoryPage`.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import type { BaseInfo } from '@/rewards/referrals/rebateRecords';
import { useInvitationData } from './overview/figures';

interface Props {
  baseInfo?: BaseInfo;
}

/** The user's total rebates, with yesterday's change. */
export const InvitedRebateBanner = ({ baseInfo }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // The first amount is the total rebate.
  const [total] = useInvitationData(baseInfo).amountD;
  // Shared by the underlined label and the heading of the explanation, so both read the same.
  const title = st('rebate_all_amount');
  const explain = () => showExplanation({ title, content: st('rebate_all_amount_tip') });
  // With an empty list of amounts, `total` is undefined: the figure shows `--` and the change is
  // left out. The change is compared with `undefined` instead of being tested for truth, so a
  // change of 0 still gets its text.
  return (
    <View style={style.banner}>
      <View style={style.head}>
        <DottedUnderlineText value={title} onPress={explain} />
        <TouchableOpacity
          role="link"
          hitSlop={12}
          onPress={() => navigate('RebateHistoryPage')}
          style={style.history}
        >
          <Text style={style.text}>{st('word_history')}</Text>
          <ForwardArrow size={16} color={secondary} />
        </TouchableOpacity>
      </View>
      <View style={style.line}>
        <Text style={style.total}>{total?.value ?? '--'}</Text>
        {total?.diffValue !== undefined && (
          <Text style={style.yesterdayChange}>{st('rebate_yesterday', { amount: total.diffValue })}</Text>
        )}
      </View>
    </View>
  );
};

/**
 * `line` wraps, so a long total pushes the change onto a second row instead of squeezing it.
 */
const styles = createStyles((t) => ({
  banner: { paddingHorizontal: 16, paddingTop: 12 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  history: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { ...font.body, color: t.secondary },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 12, marginBottom: 4 },
  total: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  yesterdayChange: { ...font.body, color: t.increase, fontVariant: ['tabular-nums'] },
}));
