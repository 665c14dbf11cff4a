/*
 * Renders the sheet in which a paused futures grid is set trading again. One advance check of the
 * resume feeds most of it: the estimated position, the liquidation rows, the warnings and whether
 * the button can be pressed. Pressing the button sends the request through `resumeGrid`, and
 * `onDone` closes the sheet once that is accepted.
 */
import { $st as textNow } from '@/base/texts/translate';
import { useTranslators } from '@/base/texts/numbers';
import { botInWork } from '@/bot/futuresGrid/changeBot';
import { resumeGrid, usePauseResumeCheckInfo } from '@/bot/futuresGrid/position/pause';
import { PauseResumeType } from '@/bot/futuresGrid/terms';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { CurrentPrice } from '../pieces/CurrentPrice';
import { Figures } from '../pieces/Figures';
import { Matter } from '../pieces/Matter';
import { Notes } from '../pieces/Notes';
import type { FuturesGridFormProps } from '../pieces/openBotSheet';
import { useLiquidationRows } from '../pieces/useLiquidationRows';
import { useStopTexts } from '../stops/useStopTexts';

/** Has a resting futures grid trade again. */
const GridFuturesResumePositionContainer = ({ order, grid, symbol, shown, onDone }: FuturesGridFormProps) => {
  const { $st, $num } = useTranslators();
  const isBusy = useBusy(botInWork(order));
  // The whole result is kept as well as its parts, because `useLiquidationRows` below takes `info`
  // and `isLoading` from the spread, while the notes read `error`.
  const check = usePauseResumeCheckInfo(order, { type: PauseResumeType.resume });
  const { info, isLoading } = check;
  const stops = useStopTexts(order);
  // Passing `after` is what adds the second row, the liquidation price once the grid has resumed.
  const liquidation = useLiquidationRows({ grid, shown, ...check, after: $st('running_resume_liquidation') });
  const resume = async () => {
    const { end } = await resumeGrid(order, tellEnd(textNow('running_resume_done')));
    // With any other end the sheet stays open, so the user can press the button again.
    if (end === 'accepted') onDone();
  };
  // Only `undefined` leaves the row without a value, as it is before the check has answered. A
  // size of 0 is still formatted as an amount.
  const position = (size?: string | number) =>
    size === undefined ? undefined : $num(size, { precision: symbol.amount, coin: symbol.baseDisplay });
  return (
    <SheetFrame
      title={$st('running_resume_title')}
      onClose={onDone}
      actions={[
        {
          text: $st('running_resume_button'),
          // The button also stays disabled while the check is loading or has failed, since `info`
          // is then missing. The warning about a refusal is stricter: it needs `check_result` to
          // be exactly `false`, so a check that is still running isn't shown as a refusal.
          onPress: () => void resume(),
          loading: isBusy,
          disabled: !info?.check_result,
        },
      ]}
    >
      <Matter>
        <Figures
          rows={[
            {
              title: $st('running_range'),
              value: `${$num(grid.lowForUI, { precision: shown.precision })} – ${$num(grid.highForUI, { precision: shown.precision })} ${shown.quoteDisplay}`,
            },
            {
              title: $st('grid_current_price'),
              value: <CurrentPrice base={order.base} quote={order.quote} shown={shown} mode={grid.mode} />,
            },
            { title: $st('running_resume_position'), value: position(grid.position) },
            {
              title: $st('running_resume_position_after'),
              explanation: $st('running_resume_position_text'),
              value: position(info?.estimate_position_after),
              isLoading,
            },
            { title: $st('running_stop_tp'), value: stops.tp },
            { title: $st('running_stop_sl'), value: stops.sl },
            ...liquidation,
          ]}
        />
        <Notes
          notes={[
            check.error !== undefined && { text: $st('running_check_failed'), isWarning: true },
            info?.check_result === false && {
              text: $st('running_refused', { reason: info.reason ?? '' }),
              isWarning: true,
            },
            { text: $st('running_resume_note') },
          ]}
        />
      </Matter>
    </SheetFrame>
  );
};
export default GridFuturesResumePositionContainer;
