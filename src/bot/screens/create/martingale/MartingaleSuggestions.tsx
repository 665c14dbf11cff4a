import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { MartingaleSuggestion } from '@/bot/martingale/suggestions';
import { SuggestionPicker } from '@/bot/screens/create/components/SuggestionPicker';
import type { LabelledValue } from '@/component/row/ParamsList';

interface Props {
  suggestions: readonly MartingaleSuggestion[];
  chosen?: MartingaleSuggestion;
  isLoading: boolean;
  hasFailed: boolean;
  onChoose: (riskType: string) => void;
  onRetry: () => void;
}

/** Titles by risk, in ascending order. */
const risks = {
  prudent: 'martingale_risk_prudent',
  balanced: 'martingale_risk_balanced',
  aggressive: 'martingale_risk_aggressive',
} as const;
const isRisk = (type: string): type is keyof typeof risks => type in risks;
const risksAscending = Object.keys(risks);
const sortByRisk = (suggestions: readonly MartingaleSuggestion[]) =>
  suggestions.toSorted(
    (first, other) => risksAscending.indexOf(first.riskType) - risksAscending.indexOf(other.riskType),
  );

/** Returns the suggestion of the requested risk. Defaults to the medium risk, and to the lower one of two. */
export const selectSuggestion = (suggestions: readonly MartingaleSuggestion[], requestedRisk: string) =>
  suggestions.find(({ riskType }) => riskType === requestedRisk) ??
  sortByRisk(suggestions)[Math.floor((suggestions.length - 1) / 2)];

/** Suggested settings for a pair, lowest risk first. */
export const MartingaleSuggestions = ({ suggestions, chosen, onChoose, ...state }: Props) => {
  const st = useStr();
  const num = useNum();
  /** Formats a percentage of the server, such as "1.5". */
  const percent = (text?: string) => text && num(Number(text) / 100, { style: 'percent', precision: 2 });
  const rows: LabelledValue[] = [
    { title: st('martingale_price_step'), value: percent(chosen?.priceScale) },
    { title: st('martingale_take_profit'), value: percent(chosen?.takeProfit) },
    {
      title: st('martingale_safety_orders'),
      value:
        chosen &&
        st('martingale_orders_growing', { count: chosen.safetyOrders, scale: num(chosen.volumeScale) }),
      explanation: st('martingale_safety_orders_text'),
    },
  ];
  return (
    <SuggestionPicker
      {...{ chosen, rows, ...state }}
      suggestions={sortByRisk(suggestions)}
      // Suggestions with an unknown risk are named by their price step.
      nameOf={({ riskType, priceScale }) =>
        isRisk(riskType) ? st(risks[riskType]) : (percent(priceScale) ?? '')
      }
      emptyState={st('grid_create_no_proposal')}
      onChoose={({ riskType }) => onChoose(riskType)}
    />
  );
};
