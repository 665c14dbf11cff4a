import { type ComponentType, useId } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { describedByError } from '@/component/form/describedByError';
import { ErrorText } from '@/component/text/ErrorText';
import { exitModes } from '@/futures/exits/exitModes';
import { exitPriceProblemOf, type ExitProblem, exitProblemOf, isNear } from '@/futures/exits/exitProblems';
import { exitUnits } from '@/futures/exits/exitUnits';
import { convertExitValue, exitProfitOf, marginOf } from '@/futures/exits/exitValues';
import { CloseSizeFields, quantityOfShare } from '@/futures/screens/close/CloseSizeFields';
import { returnFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ExitInput, type ExitProps } from './ExitInput';
import { useDistanceText } from './useDistanceText';

/** Preset profits (`tp`) and losses (`sl`) as fractions of the margin. Losses are positive, too. */
const presetReturns = { tp: [0.1, 0.25, 0.5, 1, 1.5], sl: [0.05, 0.1, 0.2, 0.5, 0.75] };

/**
 * Screen readers announce an error again when this changes. Most messages contain the current price, so their code is used.
 * `INVALID` has several messages, all without a price.
 */
const announcementKeyOf = ({ code, message }: ExitProblem) => (code === 'INVALID' ? message : code);

/** The quantity that this exit closes. Without one, it closes the whole position. */
const QuantityFields = ({ exit, positionToExit, onChange }: ExitProps) => {
  const { symbol } = positionToExit;
  const positionSize = new SafeDecimal(positionToExit.openQuantity).toFixed();
  const { quantity = positionSize } = exit;
  const closedQuantity = new SafeDecimal(quantity);
  return (
    <CloseSizeFields
      symbol={symbol}
      openQuantity={positionSize}
      size={{
        quantity,
        share: Number(positionSize) ? SafeDecimal.min(1, closedQuantity.div(positionSize)).toNumber() : 1,
        isTooMuch: closedQuantity.greaterThan(positionSize),
        setQuantity: (text) => onChange({ quantity: text }),
        setShare: (share) =>
          onChange({ quantity: share < 1 ? quantityOfShare(positionSize, share, symbol.amount) : undefined }),
      }}
    />
  );
};

export interface ExitFieldsProps extends ExitProps {
  /** Settings that only manual or only one-click exits have. */
  ExitOptions: ComponentType<ExitProps>;
  /** Whether an exit may close a part of the position. */
  hasQuantity?: boolean;
}

/** The fields of a take-profit or stop-loss: price, quantity and order settings. */
export const ExitFields = ({ ExitOptions, hasQuantity = false, ...props }: ExitFieldsProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { exit, positionToExit, onChange } = props;
  // `mode` is "tp" or "sl", `by` the unit of the exit's value, such as "price" or "percent".
  const { mode, by } = exit;
  // The value of a trailing exit is entered in `ExitOptions`.
  const { isTrailing } = exitUnits[by];
  const problem = exitProblemOf(exit, positionToExit);
  // Shown directly below the field of the trigger price, as the end of the form may be out of view. Without `limit`, only the
  // trigger price is checked.
  const triggerProblem = isTrailing
    ? undefined
    : exitPriceProblemOf({ ...exit, limit: undefined }, positionToExit);
  /** Any other problem, shown at the end of the form. */
  const getOtherProblem = () => {
    if (triggerProblem) return undefined;
    // The user has just turned trailing on, and will enter its value next: the error that it is missing would be premature.
    if (isTrailing && exit.value === '') return undefined;
    return problem;
  };
  const otherProblem = getOtherProblem();
  const profit = problem ? undefined : exitProfitOf(exit, positionToExit);
  // Distance of the exit from the current price.
  const distance = useDistanceText()(exit, positionToExit);
  const { coin } = positionToExit;
  const amountDecimals = exitUnits.amount.decimals(positionToExit);
  // Excludes margin that was added later, as the server calculates returns without it.
  const margin = marginOf(exit, positionToExit);
  const returnsTitle = Number(margin)
    ? st('exits_returns_on', {
        amount: `${num(margin, { precision: amountDecimals })} ${coin}`,
      })
    : st('exits_returns');
  const profitText =
    profit &&
    st('exits_est_pnl', {
      amount: num(profit.amount, {
        sign: 'always',
        precision: amountDecimals,
        rounding: 'floor',
      }),
      coin: positionToExit.coin,
      percent: num(profit.rate, returnFormat),
    });
  // Links the trigger price to the text that screen readers read with it: its problem, or else the estimated profit.
  const descriptionId = useId();
  const title = st(exitModes[mode].title);
  return (
    // Both exits have the same fields: the label distinguishes them for screen readers.
    <View role="group" aria-label={title} style={style.block}>
      <Text style={style.title}>{title}</Text>
      {!isTrailing && (
        <>
          <ExitInput
            {...props}
            label={st('exits_trigger')}
            isError={triggerProblem !== undefined}
            explained={describedByError(descriptionId, triggerProblem?.message ?? profitText)}
          />
          {triggerProblem && (
            <ErrorText id={descriptionId} about={announcementKeyOf(triggerProblem)} style={style.error}>
              {triggerProblem.message}
            </ErrorText>
          )}
          <Text style={style.caption}>{returnsTitle}</Text>
          <FractionPicker
            label={st('exits_returns')}
            kind="tradeButton"
            shares={presetReturns[mode]}
            share={Number(convertExitValue(exit, 'percent', positionToExit)) / 100}
            onChange={(fraction) => onChange({ by: 'percent', value: String(Math.round(fraction * 100)) })}
          />
        </>
      )}
      <ExitOptions {...props} />
      {(hasQuantity || exit.quantity !== undefined) && <QuantityFields {...props} />}
      {otherProblem && (
        <ErrorText about={announcementKeyOf(otherProblem)} style={style.error}>
          {otherProblem.message}
        </ErrorText>
      )}
      {profit && (
        <Text id={descriptionId} style={[style.info, profit.rate.isNegative() ? style.down : style.up]}>
          {profitText}
        </Text>
      )}
      {/* With `isForBothSides`, the exit price depends on the side that the user will open. */}
      {profit && distance && !props.isForBothSides && <Text style={style.distance}>{distance}</Text>}
      {!problem && isNear(exit, positionToExit) && (
        <ErrorText style={style.warning}>{st('exits_close_to_price')}</ErrorText>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  block: { gap: 8 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  caption: { ...font.label, color: t.secondary },
  error: { ...font.label, color: t.error },
  info: { ...font.label, fontVariant: ['tabular-nums'] },
  distance: { marginTop: -4, ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  up: { color: t.increase },
  down: { color: t.decrease },
  warning: { ...font.label, color: t.colorWarning },
}));
