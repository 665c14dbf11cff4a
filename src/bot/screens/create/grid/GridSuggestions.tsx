import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { SpotGridSuggestion } from '@/bot/grid/suggestions';
import { SuggestionPicker } from '@/bot/screens/create/components/SuggestionPicker';
import type { LabelledValue } from '@/component/row/ParamsList';

interface Props {
  suggestions: readonly SpotGridSuggestion[];
  chosen?: SpotGridSuggestion;
  isLoading: boolean;
  hasFailed: boolean;
  /** Profit per grid of the chosen suggestion, formatted. */
  profit?: string;
  /** The server simulates returns only for grids that profit from rising prices, not for short ones. */
  hasSimulatedReturns: boolean;
  /** Receives the suggestion's `period` in days, which identifies it. */
  onChoose: (period: string) => void;
  onRetry: () => void;
}

/** Lets the user select a suggested grid, and shows its settings and simulated returns. */
export const GridSuggestions = (props: Props) => {
  const { suggestions, chosen, profit, hasSimulatedReturns, onChoose, ...state } = props;
  const st = useStr();
  const num = useNum();
  const percentText = (text?: string) => (text ? num(text, { style: 'percent', precision: 2 }) : undefined);
  const rows: LabelledValue[] = [
    { title: st('bot_grid_confirm_count'), value: chosen?.count },
    { title: st('grid_create_profit'), value: profit, explanation: st('grid_create_profit_text') },
    ...(hasSimulatedReturns
      ? [
          {
            title: st('grid_create_annualized'),
            value: percentText(chosen?.annualized),
            explanation: st('grid_create_annualized_text'),
          },
          {
            title: st('grid_ai2_max_drop'),
            value: percentText(chosen?.maxDrawDown),
            explanation: st('grid_ai2_max_drop_desc'),
          },
        ]
      : []),
  ];
  return (
    <SuggestionPicker
      {...{ suggestions, chosen, rows, ...state }}
      nameOf={({ period }) => st('grid_create_period', { days: period })}
      emptyState={st('grid_create_no_proposal')}
      onChoose={({ period }) => onChoose(period)}
    />
  );
};
