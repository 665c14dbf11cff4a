import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CheckBox } from '@/component/choice/CheckBox';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { type Exit, type Exits, isExitSet } from '@/futures/exits/exit';
import { exitModes } from '@/futures/exits/exitModes';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { exitUnits } from '@/futures/exits/exitUnits';
import { displayedTrailingDistanceOf } from '@/futures/exits/exitValues';
import { fallbackSlippage } from '@/market/depth/slippage';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { openSlippageSheet } from '@/order/views/openSlippageSheet';
import type { ExitProps } from './ExitInput';

// Exits close a position: the take-profit ("tp") and the stop-loss ("sl").

/**
 * Limits the slippage of exits that aren't set yet, if the user did so the last time. `recommended`: the limit that the exchange
 * recommends, as a fraction.
 */
export const useDefaultSlippage = ([tp, sl]: Exits, recommended?: string): Exits => {
  const isLimited = {
    tp: useAppPreferences(exitModes.tp.preferences.slippage),
    sl: useAppPreferences(exitModes.sl.preferences.slippage),
  };
  const usesRecommended = useAppPreferences('oneClickAiSlippage');
  const slippage = (usesRecommended && recommended) || fallbackSlippage;
  const withDefault = (exit: Exit): Exit => {
    if (isExitSet(exit) || exit.slippage !== undefined) return exit;
    if (!isLimited[exit.mode]) return exit;
    return { ...exit, slippage, isRecommended: Number(slippage) === Number(recommended) };
  };
  return [withDefault(tp), withDefault(sl)];
};

/** Selects whether the exit trails the price, and its maximum slippage. */
export const OneClickExitOptions = ({
  exit,
  positionToExit,
  onChange,
  isForBothSides = false,
}: ExitProps) => {
  const st = useStr();
  const num = useNum();
  const {
    mode,
    /** Unit of `value`, or "trailing" for an exit that follows the price. */
    by,
    /** For a trailing exit: the distance from the best traded price at which it closes the position, in percent. */
    value: trailingDistance,
    /** Return of the position in percent from which a trailing exit follows the price. */
    from = '',
    /** The position has reached this return. */
    hasBegun = false,
    /** Maximum slippage as a fraction. 0 for no limit. */
    slippage = '0',
  } = exit;
  const style = useStyle(styles);
  const { isTrailing } = exitUnits[by];
  const getTrailingText = () => {
    if (!(Number(trailingDistance) > 0)) return undefined;
    // Coin-margined pairs display 1 ÷ the traded price. The displayed distance then depends on the side, which isn't selected yet.
    if (positionToExit.isInverted && isForBothSides) return undefined;
    const percent = { style: 'percent', precision: 2 } as const;
    const turn = num(displayedTrailingDistanceOf(exit, positionToExit), percent);
    const isAlreadyTrailing = hasBegun || !(Number(from) > 0);
    if (isAlreadyTrailing) return st('exits_trailing_text', { turn });
    return st('exits_trailing_text_from', {
      turn,
      from: num(Number(from) / 100, { ...percent, sign: 'always' }),
    });
  };
  const trailingText = getTrailingText();
  return (
    <>
      {/* New stop-losses can't trail the price, but existing ones can be changed and cancelled. */}
      {(exitModes[mode].takesProfit || isTrailing) && (
        <CheckBox
          label={st('track_button')}
          checked={isTrailing}
          onPress={(isOn) =>
            onChange({ by: isOn ? 'trailing' : 'percent', value: '', from: undefined, hasBegun: false })
          }
        />
      )}
      {isTrailing && (
        <>
          <TradeInputV2
            label={st('track_callback')}
            value={trailingDistance}
            onTextChanged={(text) => onChange({ value: text })}
            precision={2}
            suffix="%"
            isError={trailingDistance !== '' && exitProblemOf(exit, positionToExit) !== undefined}
          />
          <TradeInputV2
            label={st('exits_trailing_from')}
            value={from}
            onTextChanged={(text) => onChange({ from: text })}
            editable={!hasBegun}
            precision={2}
            suffix="%"
          />
          {hasBegun && <Text style={style.note}>{st('exits_trailing_begun')}</Text>}
          {trailingText !== undefined && <Text style={style.note}>{trailingText}</Text>}
        </>
      )}
      <DottedUnderlineText
        value={st('exits_slippage', {
          value: Number(slippage) ? num(slippage, { style: 'percent', precision: 2 }) : st('exits_no_limit'),
        })}
        onPress={() =>
          openSlippageSheet({
            slippage,
            recommended: positionToExit.recommendedSlippage,
            onSave: (next) => {
              const isRecommended = Number(next) === Number(positionToExit.recommendedSlippage);
              onChange({ slippage: next, isRecommended });
              SetAppPreferences(exitModes[mode].preferences.slippage, Number(next) > 0);
              if (Number(next)) SetAppPreferences('oneClickAiSlippage', isRecommended);
              // Closes the sheet.
              return true;
            },
          })
        }
      />
    </>
  );
};

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary },
}));
