/*
 * Closes a position by spreading the chosen quantity evenly over several reduce-only orders
 * between two prices. The price range, the count, the kind of steps and the size from
 * `useCloseSize` go into `useManualBatchTradeParams`, which returns the orders and the first
 * problems with the input. The form then corrects the amount of the last order, so that the orders
 * add up to the chosen quantity. The fee estimate and the sending both use these corrected orders,
 * not the ones that the hook returned.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import { closeOrderRequest } from '@/futures/close/closeOrderRequest';
import { expectSizeCovers } from '@/futures/close/expectSizeCovers';
import { futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { batchCreateCustomOrders } from '@/futures/open/manual/sendSplitOrder';
import { useManualBatchTradeParams } from '@/futures/open/useFutureTradeParams';
import { refreshCustomOrders } from '@/futures/orders/customOrders';
import type { PriceSteps } from '@/futures/pair/gridPrices';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import type { PositionFormProps } from '@/futures/screens/positions/positionSheet';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { useTicker } from '@/market/ticker/useTicker';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { CloseSizeFields, useCloseSize } from './CloseSizeFields';

interface Props extends PositionFormProps {
  /** Tabs with the closing methods, of which this form is one. */
  methodTabs: ReactNode;
}

/** Closes a position with several limit orders over a range of prices. */
export const CloseSplitForm = ({ position, methodTabs, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { createOrderVerify: askUserToVerify } = useCreateOrderCheck();
  const symbol = useSymbolWithDefault(position.symbol);
  const { baseDisplay: coin, quoteDisplay, amount: decimals } = symbol;
  const latest = useTicker({ base: symbol.base, quote: symbol.quote })?.latest;
  // `useCloseSize` needs an unsigned size: with the negative one of a short position, each
  // positive quantity would count as too much.
  const positionSize = new SafeDecimal(position.positionQuantity).abs().toFixed();
  const size = useCloseSize(positionSize, symbol);
  // Kept as the text in the fields, where an empty string means not filled in yet.
  const [range, setRange] = useState({ low: '', high: '', count: '' });
  const [steps, setSteps] = useState<PriceSteps>('arithmetic');
  // Merges into the latest state, so changing one field keeps the other two, even if two changes
  // come before the next render.
  const change = (part: Partial<typeof range>) => setRange((last) => ({ ...last, ...part }));
  const count = Number(range.count);
  const quantity = new SafeDecimal(size.quantity);
  // An empty count is 0, and dividing by 1 instead avoids a division by zero until it is filled
  // in. Rounding leaves a rest: 1 coin over 3 orders with 3 decimals is 0.333 each, so the last
  // order has to take 1 - 0.666 = 0.334.
  const amountPerOrder = quantity.div(count || 1).toDecimalPlaces(decimals);
  // Takes the amount of a single order, not the total. Being reduce-only, the orders can shrink
  // the position but can't open one in the other direction.
  const splitOrder = useManualBatchTradeParams({
    symbol,
    side: closeOrderRequest(position).side,
    reduceOnly: true,
    // `amount` is a quantity of coins, not their value.
    investSide: 'base',
    amount: amountPerOrder.toFixed(),
    low: range.low,
    high: range.high,
    count,
    steps,
  });
  const feeText = useFeeText(symbol);
  // Uses the lock key of the pair's futures orders, so the button also shows as loading while
  // another change under that key is under way.
  const isBusy = useBusy(futuresOrderLockKey(position.symbol));
  // Text id of the first problem. Despite its name, `emptyErrors` also contains those of invalid input.
  const [problem] = splitOrder.emptyErrors;
  // Until this is true, the button keeps its general text and is disabled, and no problem is
  // shown, so that a half-filled form doesn't greet the user with an error.
  const isRangeComplete = range.low !== '' && range.high !== '' && count > 0;
  /** As each amount is rounded down, the last order also closes what the others would leave. */
  const orders = splitOrder.orders.map((order, index) =>
    index === count - 1 ? { ...order, amount: quantity.minus(amountPerOrder.times(index)).toFixed() } : order,
  );

  const send = async () => {
    // If the user has chosen half of the position, `size.quantity` changes with the position, even right before the tap.
    // `getClosedPart` still returns the previous quantity then, as the user can't have read the new one yet.
    const { quantity: quantityReadByUser, share } = size.getClosedPart();
    // Only a chosen share can make these differ, as a typed quantity is returned unchanged by
    // both. If half of 3 coins was on screen and the position has just grown to 4, this compares
    // 1.5 with 2 and is false. It is worked out at the press, before anything is awaited, and the
    // check below only reads it.
    const hasReadLatestQuantity = quantityReadByUser === size.quantity;
    // `orders` has to come after the spread, or the uncorrected orders would be sent and the
    // rounding rest would stay open.
    const outcome = await batchCreateCustomOrders(
      { ...splitOrder, orders },
      {
        // Retries are recognized by the share, if the user chose one, as its quantity can change.
        share,
        precondition: expectSizeCovers(position, quantity.toFixed()),
        askUserToVerify,
        checks: [
          () => {
            // Sends nothing, so that the user can check the new quantity.
            if (!hasReadLatestQuantity) throw new OutdatedError();
          },
        ],
        afterAccepted: refreshCustomOrders,
        onOutcome: reportOrderOutcome(st('close_sent_split')),
      },
    );
    // With any other outcome the sheet stays open and keeps the input, so the user can change it
    // or try again.
    if (mayHaveSucceeded(outcome)) onDone();
  };

  // The button also stays disabled when the amount per order rounds down to 0, as with 0.002 coins
  // over 5 orders at 3 decimals. Without that condition, the last order would carry the whole
  // quantity and the others nothing.
  return (
    <SheetFrame
      title={st('close_position_title', { pair: `${coin}/${quoteDisplay}` })}
      onClose={onDone}
      actions={[
        {
          text: isRangeComplete
            ? st('close_send_split', { quantity: num(quantity), coin })
            : st('close_split_button'),
          onPress: () => void send(),
          loading: isBusy,
          disabled:
            !isRangeComplete || problem !== undefined || size.isTooMuch || !amountPerOrder.greaterThan(0),
        },
      ]}
    >
      <View style={style.form}>
        {methodTabs}
        <PriceInput
          symbol={symbol}
          label={st('grid_order_low')}
          value={range.low}
          onTextChanged={(low) => change({ low })}
        />
        <PriceInput
          symbol={symbol}
          label={st('grid_order_high')}
          value={range.high}
          onTextChanged={(high) => change({ high })}
        />
        <TradeInputV2
          label={st('gird_row_count')}
          value={range.count}
          onTextChanged={(text) => change({ count: text })}
          precision={0}
          maxValue={50}
          suffix={
            <SimpleDropDownSelector
              label={st('close_split_steps')}
              options={[
                { value: 'arithmetic', label: st('grid_arithmetic_short') },
                { value: 'geometric', label: st('grid_geometric_short') },
              ]}
              value={steps}
              onSelect={setSteps}
            />
          }
        />
        <CloseSizeFields symbol={symbol} openQuantity={positionSize} size={size} />
        {isRangeComplete && problem && <ErrorText style={style.warning}>{st(problem)}</ErrorText>}
        <View>
          <ParamsList
            data={[
              { title: st('close_held'), value: `${num(positionSize)} ${coin}` },
              {
                title: st('exits_current'),
                value: latest ? `${num(latest, priceFormat(symbol))} ${quoteDisplay}` : '--',
              },
              {
                title: st('futures_grid_each'),
                value: isRangeComplete ? `${num(amountPerOrder)} ${coin}` : '--',
              },
              {
                title: st('futures_fee_estimate'),
                value: feeText(
                  orders.reduce(
                    (sum, { amount, price }) => sum.plus(new SafeDecimal(amount).times(price ?? 0)),
                    new SafeDecimal(0),
                  ),
                  splitOrder.feeType,
                ),
              },
            ]}
          />
        </View>
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  warning: { ...font.label, color: t.error },
}));
