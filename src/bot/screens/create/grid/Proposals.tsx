/*
 * Renders one proposed grid as a list of figures, with a choice of period above it if there are
 * several proposals. The parent owns the selection: a press reports the period through `onChoose`,
 * and the matching grid comes back as `chosen`. Without a chosen grid, the component shows
 * placeholders while loading, and a message with a retry button otherwise.
 */
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { GridProposal } from '@/bot/grid/proposals';
import { VButton } from '@/component/button/VButton';
import { SelectText } from '@/component/choice/SelectText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Figure, Figures } from '../../running/pieces/Figures';

interface Props {
  symbol: ExchangeSymbol;
  proposals: readonly GridProposal[];
  /**
   * Must be one of `proposals` for a period to appear selected, as the two are matched by
   * `period`.
   */
  chosen?: GridProposal;
  isLoading: boolean;
  /** What each grid earns, worked out elsewhere. */
  profit?: string;
  onChoose: (period: string) => void;
  onRetry: () => void;
}

/** Grids that the exchange proposes: what they do, and what that would have earned. */
export const Proposals = ({ symbol, proposals, chosen, isLoading, profit, onChoose, onRetry }: Props) => {
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  // Tests `chosen`, not the length of `proposals`, so the retry also appears if there are
  // proposals but none is selected. During a reload with a grid still chosen, the figures stay.
  if (!chosen && !isLoading)
    return (
      <View style={style.none}>
        <Text style={style.text}>{$st('grid_create_no_proposal')}</Text>
        <VButton text={$st('common_try_again')} onPress={onRetry} />
      </View>
    );
  const price = (text: string) => $num(text, { precision: symbol.precision, subscriptZeros: true });
  // Missing or empty text gives no value instead of a misleading 0%. The text "0" is truthy, so a
  // real zero is still formatted.
  const share = (text?: string) => (text ? $num(text, { style: 'percent', precision: 2 }) : undefined);
  // Built even before a grid is chosen: the titles are then in place, and the values that depend
  // on `chosen` are undefined.
  const rows: Figure[] = [
    {
      title: $st('bot_grid_confirm_range'),
      value: chosen && `${price(chosen.bottom)} – ${price(chosen.top)} ${symbol.quoteDisplay}`,
    },
    { title: $st('bot_grid_confirm_count'), value: chosen?.count },
    { title: $st('grid_create_profit'), value: profit, explanation: $st('grid_create_profit_text') },
    {
      title: $st('grid_create_annualized'),
      value: share(chosen?.annualized),
      explanation: $st('grid_create_annualized_text'),
    },
    {
      title: $st('grid_ai2_max_drop'),
      value: share(chosen?.maxDrawDown),
      explanation: $st('grid_ai2_max_drop_desc'),
    },
  ];
  return (
    <View style={style.card}>
      {proposals.length > 1 && (
        <View role="radiogroup" style={style.periods}>
          {proposals.map(({ period }) => (
            <SelectText
              key={period}
              text={$st('grid_create_period', { days: period })}
              selected={period === chosen?.period}
              onSelected={() => onChoose(period)}
              style={style.period}
            />
          ))}
        </View>
      )}
      <Figures rows={rows.map((row) => ({ ...row, isLoading: isLoading && !chosen }))} />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 8 },
  periods: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  period: { height: 32 },
  none: { alignItems: 'center', gap: 12, paddingVertical: 16 },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary },
}));
