import { useState } from 'react';
import { map, type Observable } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { AdjustPlan } from '@/bot/change/adjust/adjustmentPlan';
import { expectedLoss } from '@/bot/change/adjust/expectedLoss';
import type { NewRange, SpotGrid } from '@/bot/grid/runningGrid';
import { calculateBasePercentage } from '@/bot/grid/spotGrid';
import { Notes } from '@/bot/screens/components/Notes';
import { rangeText } from '@/bot/screens/components/rangeText';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { Options } from '@/component/choice/Options';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { costFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';

interface Props {
  plan: AdjustPlan;
  runningGrid: SpotGrid;
  /** False while the bot is paused or waiting: it then buys or sells later, at another price. */
  tradesNow: boolean;
  onCancel: () => void;
  onConfirm: (range: NewRange) => void;
}

const ConfirmAdjustment = ({ plan, runningGrid, tradesNow, onCancel, onConfirm }: Props) => {
  const st = useStr();
  const num = useNum();
  // `missing` is added to meet the minimum investment. `advised` is an alternative range that loses less.
  const { form, missing, advised } = plan;
  const { symbol, currentPrice } = form;
  const { baseDisplay, quoteDisplay: coin } = symbol;
  const [selectedRange, setSelectedRange] = useState<'own' | 'advised'>('own');
  const enteredRange: NewRange = { top: form.top, bottom: form.bottom, row: form.count };
  const range = (selectedRange === 'advised' && advised) || enteredRange;
  const selectedForm = { ...form, top: range.top, bottom: range.bottom, count: range.row };
  const textOf = ({ bottom, top }: NewRange) => rangeText(num, symbol, bottom, top);

  const baseValue = new SafeDecimal(runningGrid.baseAmount).times(currentPrice);
  const balance = baseValue.plus(runningGrid.quoteAmount);
  // The new grid trades with `form.invest`. The sheet shows which share of the bot's whole balance will be in the base coin.
  const shareOfInvestment = calculateBasePercentage(selectedForm);
  const shareOfBalance =
    shareOfInvestment && new SafeDecimal(shareOfInvestment).times(form.invest).div(balance.plus(missing));
  const percent = (fraction?: SafeDecimal | string) =>
    fraction === undefined ? undefined : num(fraction, { style: 'percent', precision: 2 });
  const loss = expectedLoss(selectedForm, runningGrid);
  const getLossWarning = () => {
    if (!loss) return undefined;
    const lossText = num(loss.amount, costFormat(loss.amount, coin));
    // If the average cost of the bot's coins is known, the text says "at a loss of …". Other bots only have a break-even price,
    // which includes losses of earlier sales, so the text says "for … less than at the break-even price".
    const { isAverageCost } = runningGrid;
    // The loss includes coins that the new grid sells later.
    if (loss.isOverall)
      return st(isAverageCost ? 'running_adjust_loss_overall' : 'grid_adjust_params_advise_type1_des_2', {
        baseDisplay,
        count: num(runningGrid.baseAmount),
        amount: lossText,
        quote: coin,
      });
    // It is caused by the coins that are sold immediately.
    return st(isAverageCost ? 'running_adjust_loss' : 'grid_adjust_params_advise_type1_des', {
      baseAmount: num(loss.sold, { precision: symbol.amount }),
      base: baseDisplay,
      quoteAmount: lossText,
      quote: coin,
    });
  };
  const lossWarning = getLossWarning();
  return (
    <SheetFrame
      title={st('running_adjust_confirm_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('running_adjust_confirm_button'), onPress: () => onConfirm(range) },
      ]}
    >
      <VerticalStack>
        {advised && (
          <Options
            chosen={selectedRange}
            onChoose={setSelectedRange}
            options={[
              { key: 'own', title: st('running_adjust_own'), text: textOf(enteredRange) },
              { key: 'advised', title: st('running_adjust_advised'), text: textOf(advised) },
            ]}
          />
        )}
        <ParamsList
          data={[
            {
              title: st('running_range_now'),
              value: runningGrid.high ? rangeText(num, symbol, runningGrid.low, runningGrid.high) : undefined,
            },
            { title: st('running_range_new'), value: textOf(range) },
            { title: st('running_range_row'), value: num(range.row) },
            {
              title: st('running_adjust_share_now', { coin: baseDisplay }),
              value: balance.isZero() ? undefined : percent(baseValue.div(balance)),
            },
            ...(tradesNow
              ? [
                  {
                    title: st('running_adjust_share_new', { coin: baseDisplay }),
                    value: percent(shareOfBalance),
                  },
                ]
              : []),
            ...(Number(missing)
              ? [{ title: st('running_adjust_added'), value: num(missing, { coin }) }]
              : []),
          ]}
        />
        <Notes
          notes={[
            lossWarning !== undefined && { text: lossWarning, isWarning: true },
            { text: st('running_trades_note') },
          ]}
        />
      </VerticalStack>
    </SheetFrame>
  );
};

/** Shows how a new range affects the bot's coins and investment. Emits the selected range, or false if the user cancels. */
export const confirmAdjustment = (
  plan: AdjustPlan,
  runningGrid: SpotGrid,
  tradesNow: boolean,
): Observable<NewRange | false> => {
  // Adjustments with an advised range or added money have no event.
  if (!plan.advised && !Number(plan.missing)) report('grid_adjust_param_confirm', { status: 'normal' });
  return showQuestion<NewRange | undefined>(presentInSheet(), ({ answer, close }) => (
    <ConfirmAdjustment {...{ plan, runningGrid, tradesNow }} onCancel={close} onConfirm={answer} />
  )).pipe(map((range) => range ?? false));
};
