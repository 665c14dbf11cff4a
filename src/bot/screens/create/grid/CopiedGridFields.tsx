/*
 * Connects a spot grid form with a copied range to its views. `useSpotGridForm` holds the state:
 * the fields read from `draft` and `grid`, write back through `change`, and the button calls
 * `create`. The caller places its own views above and below the fields.
 */
import type { ReactNode } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { isPositive } from '@/bot/isPositive';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { FormRange } from '@/bot/screens/create/components/FormRange';
import { GridSlippageRow } from '@/bot/screens/create/components/GridSlippageRow';
import { GridInvest } from './GridInvest';
import { useSpotGridForm } from './useSpotGridForm';

interface Props extends BotFormProps {
  /** Views that show the copied settings. The investment is empty until the user enters it. */
  header: ReactNode;
  /**
   * A function, because the investment is kept in the state of this form. It gets the current text
   * on each render, so its views follow the typing.
   */
  footer: (invest: string) => ReactNode;
}

/** Form fields to copy another user's spot grid: only the investment and the slippage limit can be chosen. */
export const CopiedGridFields = ({ header, footer, ...props }: Props) => {
  const { symbol, funds } = props;
  const st = useStr();
  const num = useNum();
  const form = useSpotGridForm(props, { isRangeCopied: true });
  const { settings, estimates, amount, rangeProblem, isWaiting, create } = form;
  const { draft, change, grid } = settings;
  // The range, the number of levels and the direction come from `grid`. Only the investment and
  // the slippage are taken from `draft`.
  const { top, bottom, count, gridType, trend } = grid;
  const { coin, precision } = amount;
  // The label names the amount, so there is none while the investment is empty or 0.
  const startLabel = isPositive(draft.invest)
    ? st('ready_start', { amount: num(draft.invest, { precision, coin }) })
    : undefined;
  return (
    <FormFrame button={startLabel} onPress={create} isWaiting={isWaiting}>
      <FormRange symbol={symbol} grids={[{ top, bottom, count, gridType }]} isTyped />
      {header}
      <FieldProblem text={rangeProblem} />
      <GridInvest {...{ draft, change, symbol, funds, amount }} requiredBalance={estimates.requiredBalance} />
      <GridSlippageRow
        {...{ symbol, trend }}
        slippage={draft.slippage}
        onChange={(slippage) => change({ slippage })}
      />
      {footer(draft.invest)}
    </FormFrame>
  );
};
