/*
 * Draws the trailing and slippage controls of one exit. It keeps no state: what it shows comes
 * from `exit`, and each edit goes to `onChange` as a partial change. Switching trailing on or off
 * clears the value and the start, because a callback distance and a percentage target are
 * different quantities. Once trailing has begun, its start can no longer be edited.
 */
import { useTranslators } from '@/base/texts/numbers';
import { CheckBox } from '@/component/choice/CheckBox';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { openSlippageSheet } from '@/trade_api/views/SlippageSheet';
import { problemOf } from '../../exits/exit';
import type { ExitProps } from './ExitInput';

/** Whether it follows the price, and how far from there it may trade. */
export const HowOneClick = ({ exit, holding, onChange }: ExitProps) => {
  const { $st, $num } = useTranslators();
  // A missing slippage counts as '0', which is displayed as no limit.
  const { mode, by, value, from = '', slippage = '0', hasBegun = false } = exit;
  const isTrailing = by === 'trailing';
  return (
    <>
      {/* No new stop-loss follows the price, but one that does can be changed and taken away. */}
      {(mode === 'tp' || isTrailing) && (
        <CheckBox
          label={$st('track_button')}
          checked={isTrailing}
          onPress={(isOn) =>
            onChange({ by: isOn ? 'trailing' : 'percent', value: '', from: undefined, hasBegun: false })
          }
        />
      )}
      {isTrailing && (
        <>
          <TradeInputV2
            label={$st('track_callback')}
            value={value}
            onTextChanged={(turn) => onChange({ value: turn })}
            precision={2}
            suffix="%"
            isWrong={problemOf(exit, holding) !== undefined}
          />
          <TradeInputV2
            label={$st('exits_trailing_from')}
            value={from}
            onTextChanged={(start) => onChange({ from: start })}
            editable={!hasBegun}
            precision={2}
            suffix="%"
          />
        </>
      )}
      <DottedUnderlineText
        value={$st('exits_slippage', {
          value: Number(slippage)
            ? $num(slippage, { style: 'percent', precision: 2 })
            : $st('exits_no_limit'),
        })}
        onPress={() =>
          openSlippageSheet({
            slippage,
            advised: holding.advisedSlippage,
            onSave: (next) => {
              // Compared as numbers, so that '0.010' and '0.01' count as the same. If
              // `advisedSlippage` is undefined, it becomes NaN, which equals nothing, and
              // `isAdvised` is false.
              onChange({ slippage: next, isAdvised: Number(next) === Number(holding.advisedSlippage) });
              return true;
            },
          })
        }
      />
    </>
  );
};
