import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import type { ShownAIOption } from '@/bot/futuresGrid/suggestions';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { Proposals } from '@/bot/screens/create/pieces/Proposals';
import { TagView } from '@/component/text/TagView';

const { fully_hedging } = GridV4FuturesCreatedOrderTrendTab;

const names: Partial<Record<string, PlainMessageId>> = {
  [fully_hedging]: 'futures_grid_full',
  prudent: 'futures_grid_prudent',
  balanced: 'futures_grid_balanced',
  aggressive: 'futures_grid_aggressive',
  moon: 'futures_grid_moon',
};

/** Whether the grid owes for all of its coins at any price, and so never trades. */
export const isFullHedge = (option?: ShownAIOption): boolean => option?.hedge_mode === fully_hedging;

const toldRisk = (option: ShownAIOption): string =>
  isFullHedge(option) ? fully_hedging : (option.risk_type ?? '');

/**
 * How bold a suggestion is, as its user reads it. Its leverage says it where that isn't told, and tells it from another
 * one that is as bold. All else may be suggested anew.
 */
export const riskOf = (
  option: ShownAIOption,
  options: readonly ShownAIOption[],
  textOf: (name: PlainMessageId) => string = (name) => name,
): string => {
  const risk = toldRisk(option);
  const name = names[risk];
  const leverage = `${option.leverage}x`;
  if (!name) return leverage;
  const isAlone = options.filter((one) => toldRisk(one) === risk).length < 2;
  return isAlone ? textOf(name) : `${textOf(name)} ${leverage}`;
};

/** By what a suggestion is known as long as the question is the same. */
const keyOfOption = (option: ShownAIOption): string =>
  isFullHedge(option) ? fully_hedging : `${option.risk_type} ${option.leverage}`;

/** The middle one suits most people; a moon grid is for those who ask for it. */
export const suggested = (options: readonly ShownAIOption[], key?: string): ShownAIOption | undefined => {
  const usual = options.filter((option) => option.risk_type !== 'moon' && !isFullHedge(option));
  return (
    options.find((option) => keyOfOption(option) === key) ?? usual[Math.floor(usual.length / 2)] ?? options[0]
  );
};

interface Props {
  options: readonly ShownAIOption[];
  chosen?: ShownAIOption;
  isLoading: boolean;
  hasFailed: boolean;
  /** It is suggested too, and not the user's own. */
  hasLeverage: boolean;
  /** The grid can't have a range of the user's own. */
  isOnlyWay?: boolean;
  onChoose: (key: string) => void;
  onRetry: () => void;
}

/** Futures grids that the exchange suggests, from the calmest to the boldest. */
export const Suggestions = (props: Props) => {
  const { options, chosen, hasLeverage, isOnlyWay = false, onChoose, ...state } = props;
  const st = useStr();
  const num = useNum();
  const isFull = isFullHedge(chosen);
  const yearly = chosen?.annualized;
  const rows = [
    ...(isFull ? [] : [{ title: st('bot_grid_confirm_count'), value: chosen && String(chosen.grid_count) }]),
    ...(hasLeverage ? [{ title: st('bot_leverage_title'), value: chosen && `${chosen.leverage}x` }] : []),
    {
      title: st('grid_create_annualized'),
      value: yearly ? num(yearly, { style: 'percent', precision: 2 }) : undefined,
      explanation: st('grid_create_annualized_text'),
    },
    {
      title: st('futures_grid_tested'),
      value: chosen?.period ? st('grid_create_period', { days: String(chosen.period) }) : undefined,
    },
    ...(isFull
      ? []
      : [
          {
            title: st('futures_grid_daily_trades'),
            value: num(chosen?.daily_paired_count, { precision: 0 }),
          },
        ]),
  ];
  const nameOf = (option: ShownAIOption) => riskOf(option, options, st);
  return (
    <>
      <Proposals
        {...{ chosen, nameOf, rows, ...state }}
        proposals={options}
        none={st(isOnlyWay ? 'futures_grid_no_suggestion' : 'grid_create_no_proposal')}
        onChoose={(option) => onChoose(keyOfOption(option))}
      />
      {chosen?.risk_type === 'moon' && (
        <TagView style={{ alignSelf: 'flex-start' }}>{st('bot.ai.create.zero.fee.text')}</TagView>
      )}
    </>
  );
};
