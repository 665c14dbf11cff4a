/*
 * Shows the martingale settings proposed for a pair as figures, with tabs to switch between
 * proposals when there are several. The component keeps no state: the parent passes the chosen
 * proposal, and a tab press reports only a risk type through `onChoose`. `chosenOf` can turn that
 * type back into a proposal. Without a match it takes index floor(length / 2), so 3 or 2 proposals
 * give index 1, and an empty list gives undefined.
 */
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { MartingaleProposal } from '@/bot/martingale/proposals';
import { VButton } from '@/component/button/VButton';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { type Figure, Figures } from '../../running/pieces/Figures';

interface Props {
  proposals: readonly MartingaleProposal[];
  chosen?: MartingaleProposal;
  isLoading: boolean;
  onChoose: (riskType: string) => void;
  onRetry: () => void;
}

const risks = {
  aggressive: 'martingale_risk_aggressive',
  balanced: 'martingale_risk_balanced',
  prudent: 'martingale_risk_prudent',
} as const;
const isRisk = (type: string): type is keyof typeof risks => type in risks;

/** The calmest of some proposals is the last; the middle one suits most people. */
export const chosenOf = (proposals: readonly MartingaleProposal[], wanted: string) =>
  proposals.find(({ riskType }) => riskType === wanted) ?? proposals[Math.floor(proposals.length / 2)];

/** What the exchange proposes for a pair, from bold to calm. */
export const MartingaleProposals = ({ proposals, chosen, isLoading, onChoose, onRetry }: Props) => {
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  // A first load skips this branch, so that the figures below can show their loading state. A
  // proposal that is already chosen stays visible during a reload.
  if (!chosen && !isLoading)
    return (
      <View style={style.none}>
        <Text style={style.text}>{$st('martingale_no_proposal')}</Text>
        <VButton text={$st('common_try_again')} onPress={onRetry} />
      </View>
    );
  // The formatter takes fractions: "1.5" becomes 0.015. An absent text is passed through, as
  // `Number(undefined)` would be NaN.
  const percent = (text?: string) => text && $num(Number(text) / 100, { style: 'percent', precision: 2 });
  const rows: Figure[] = [
    { title: $st('martingale_price_step'), value: percent(chosen?.priceScale) },
    { title: $st('martingale_take_profit'), value: percent(chosen?.takeProfit) },
    {
      title: $st('martingale_safety_orders'),
      value:
        chosen && $st('martingale_orders_growing', { count: chosen.safetyOrders, scale: chosen.volumeScale }),
      explanation: $st('martingale_safety_orders_text'),
    },
  ];
  // The current tab is found by object identity, so `chosen` has to be an element of `proposals`;
  // an equal copy would give index -1.
  return (
    <View style={style.card}>
      {proposals.length > 1 && (
        <SliderTopBar
          items={proposals.map(({ riskType }) => ({
            title: isRisk(riskType) ? $st(risks[riskType]) : riskType,
          }))}
          index={proposals.findIndex((proposal) => proposal === chosen)}
          onSelected={(index) => onChoose(proposals[index]?.riskType ?? '')}
        />
      )}
      <Figures rows={rows.map((row) => ({ ...row, isLoading: isLoading && !chosen }))} />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 8 },
  none: { alignItems: 'center', gap: 12, paddingVertical: 16 },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary },
}));
