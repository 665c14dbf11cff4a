import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useSettledText } from '@/change/useSettledValue';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { useChoice } from '@/component/form/FormScope';
import { StaleNotice } from '@/component/list/StaleNotice';
import { ErrorText } from '@/component/text/ErrorText';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import type { ClosedPart } from '@/futures/close/closeManualPosition';
import { refreshActiveOrders } from '@/futures/oneClick/orderLists';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { QuantityInput } from '@/market/views/pair/pairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';

/**
 * Quantity of a share of the position: half of 3 BTC is 1.5. Rounded down to the pair's decimals, except for the whole position, so
 * that nothing of it is left.
 */
export const quantityOfShare = (positionQuantity: string, share: number, decimals: number): string => {
  const positionSize = new SafeDecimal(positionQuantity).abs();
  if (share >= 1) return positionSize.toFixed();
  return positionSize.times(share).toDecimalPlaces(decimals).toFixed();
};

/** The quantity to close. A chosen share follows the position size; a typed quantity doesn't. */
export const useCloseSize = (positionSize: string, symbol: ExchangeSymbol) => {
  const [size, setSize] = useChoice<{ share: number } | { typed: string }>('closedSize', { share: 1 });
  const total = new SafeDecimal(positionSize);
  const quantity = 'typed' in size ? size.typed : quantityOfShare(positionSize, size.share, symbol.amount);
  const shareOfTypedQuantity = () => {
    if (total.isZero()) return 0;
    return SafeDecimal.min(1, new SafeDecimal(quantity).div(total)).toNumber();
  };
  // The position can change right before the user presses the button, for example from another device. The size that the user has
  // read applies then, not the new one.
  const getSettledSize = useSettledText(positionSize);
  return {
    quantity,
    /** The quantity to send on a press, and the share if the user chose one. */
    getClosedPart: (): ClosedPart =>
      'typed' in size
        ? { quantity: size.typed }
        : { quantity: quantityOfShare(getSettledSize(), size.share, symbol.amount), share: size.share },
    share: 'share' in size ? size.share : shareOfTypedQuantity(),
    isTooMuch: new SafeDecimal(quantity).greaterThan(total),
    setQuantity: (typed: string) => setSize({ typed }),
    setShare: (share: number) => setSize({ share }),
  };
};

interface SizeProps {
  /** The displayed pair. */
  symbol: ExchangeSymbol;
  /** Unsigned size of the position, in units of the displayed pair. `NaN` if unknown. */
  openQuantity: string;
  size: Omit<ReturnType<typeof useCloseSize>, 'getClosedPart'>;
}

/** Inputs for the quantity to close: a number or a share. */
export const CloseSizeFields = ({ symbol, openQuantity, size }: SizeProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { quantity, share, isTooMuch, setQuantity, setShare } = size;
  const kind = useAppPreferences('futuresPercentageRateSetting');
  if (Number.isNaN(Number(openQuantity)))
    return (
      <StaleNotice
        withoutMargins
        text={st('error_code_FIGURE_UNKNOWN')}
        onRetry={() => {
          refreshAccountDetail();
          refreshActiveOrders();
        }}
      />
    );
  return (
    <>
      <QuantityInput
        symbol={symbol}
        label={st('close_quantity')}
        value={quantity}
        onTextChanged={setQuantity}
        // A position can have more decimals than the pair's orders.
        precision={Math.max(symbol.amount, new SafeDecimal(openQuantity).decimalPlaces())}
        isError={isTooMuch}
      />
      {isTooMuch && <ErrorText style={style.warning}>{st('close_qty_gt_position_qty_warning')}</ErrorText>}
      <FractionPicker label={st('close_share')} share={share} onChange={setShare} kind={kind} />
    </>
  );
};

const styles = createStyles((t) => ({
  warning: { marginTop: -4, ...font.label, color: t.colorWarning },
}));
