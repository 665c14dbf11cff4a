import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { DisplayedAIOption } from '@/bot/futuresGrid/suggestions';
import { SuggestionPicker } from '@/bot/screens/create/components/SuggestionPicker';
import { TagView } from '@/component/text/TagView';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isFullHedge, keyOfSuggestion, riskNameOf } from './suggestionNames';

interface Props {
  suggestions: readonly DisplayedAIOption[];
  chosen?: DisplayedAIOption;
  isLoading: boolean;
  hasFailed: boolean;
  /** Shows the leverage, which is part of the suggestion. */
  hasLeverage: boolean;
  onChoose: (key: string) => void;
  onRetry?: () => void;
}

/** Futures grids that the server suggests for a pair, sorted by risk. The user selects one and sees its expected return. */
export const Suggestions = (props: Props) => {
  const { suggestions, chosen, hasLeverage, onChoose, ...state } = props;
  const st = useStr();
  const num = useNum();
  // A full hedge sells futures for all coins that the user invests, and keeps them: it has no price levels and never trades.
  const hasTrades = !isFullHedge(chosen);
  const annualReturn = chosen?.annualized;
  const rows = [
    ...(hasTrades
      ? [{ title: st('bot_grid_confirm_count'), value: chosen && String(chosen.grid_count) }]
      : []),
    ...(hasLeverage ? [{ title: st('bot_leverage_title'), value: chosen && `${chosen.leverage}x` }] : []),
    {
      title: st('grid_create_annualized'),
      value: annualReturn ? num(annualReturn, { style: 'percent', precision: 2 }) : undefined,
      explanation: st('grid_create_annualized_text'),
    },
    {
      title: st('futures_grid_tested'),
      value: chosen?.period ? st('grid_create_period', { days: String(chosen.period) }) : undefined,
    },
    ...(hasTrades
      ? [
          {
            title: st('futures_grid_daily_trades'),
            value: num(chosen?.daily_paired_count, { precision: 0 }),
          },
        ]
      : []),
  ];
  const nameOf = (suggestion: DisplayedAIOption) => riskNameOf(suggestion, suggestions, st);
  return (
    <>
      <SuggestionPicker
        {...{ suggestions, chosen, nameOf, rows, ...state }}
        emptyState={st('grid_create_no_proposal')}
        onChoose={(suggestion) => onChoose(keyOfSuggestion(suggestion))}
      />
      {/* Grids whose range moves with the price can cost a share of the profit, `share_ratio`. */}
      {chosen?.risk_type === 'moon' && (
        <TagView style={{ alignSelf: 'flex-start' }}>
          {Number(chosen.share_ratio) > 0
            ? st('bot.futures.grid.moon.create.desc', {
                percent: num(new SafeDecimal(chosen.share_ratio ?? 0).times(100)),
              })
            : st('bot.ai.create.zero.fee.text')}
        </TagView>
      )}
    </>
  );
};
