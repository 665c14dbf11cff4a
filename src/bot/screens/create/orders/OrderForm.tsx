import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { createDirectionCheck } from '@/bot/change/position/triggers';
import type { BotFormProps } from '@/bot/create/BotKind';
import { fractionOf } from '@/bot/create/formNumbers';
import { useFeeRate } from '@/bot/grid/feeRate';
import { problemOf } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { canTrailIntoLoss, passedTrigger } from '@/bot/orders/smartTrade';
import { finerCostDecimals, getMinAmount } from '@/bot/orderSize/limits';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { usePriceAtRender } from '@/bot/screens/create/components/usePriceAtRender';
import { useFormDraft } from '@/component/form/FormScope';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { latestPrice, useDerivedFromPrice } from '@/market/ticker/latestPrice';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { choices, type OrderDraft, draftOf } from './orderDraft';
import { type LiveValues, orderKinds } from './orderTypes';
import { QuantityField } from './QuantityField';

/** Field with its error text. */
const FieldWithError = ({ problem, children }: { problem?: string; children: ReactNode }) => (
  <View style={{ gap: 8 }}>
    {children}
    <FieldProblem text={problem} />
  </View>
);

/** Form for all orders that wait for a price. */
export default function OrderForm({ kind, symbol, funds, seed, start }: BotFormProps) {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { orderTypes, typeIndexOf } = orderKinds[kind.key] ?? { orderTypes: [], typeIndexOf: () => 0 };
  const [draft, setDraft] = useFormDraft(choices, () => draftOf(seed?.order, typeIndexOf));
  const [isSubmitted, setSubmitted] = useState(false);
  const change = (changes: Partial<OrderDraft>) => setDraft((last) => ({ ...last, ...changes }));
  const feeRate = useFeeRate(symbol, 'taker');
  const initialPrice = usePriceAtRender(symbol);
  // `way` is the index of the selected type.
  const orderType = orderTypes[draft.way];
  const triggerProblem = useDerivedFromPrice(symbol, (price) => {
    if (!orderType?.rejectsPassedTrigger || !isPositive(draft.trigger) || !price) return undefined;
    return passedTrigger(orderType.side, draft.trigger, price);
  });
  if (!orderType) return null;

  // With `isSpending`, the amount is in the quote coin.
  const { side, isSpending, hasTrailing, hasExits } = orderType;
  const liveValuesAt = (latest: string): LiveValues => ({
    latest,
    feeRate,
    baseAvailable: funds?.base ?? Number.NaN,
    quoteAvailable: funds?.quote ?? Number.NaN,
  });
  // Limits depend on the price of the order.
  const orderPrice = new SafeDecimal(orderType.prices.price ? draft.price : draft.trigger);
  // With `sellsLower`, the later sale can be lower by the trailing distance, and must reach the minimum, too.
  const minAmountPrice = orderType.sellsLower
    ? orderPrice.times(new SafeDecimal(1).minus(fractionOf(draft.trailing)))
    : orderPrice;
  const value = orderPrice.times(new SafeDecimal(draft.amount));
  const isMissing = (text: string) => isSubmitted && !isPositive(text);
  const requiredFields = [
    orderType.prices.trigger && draft.trigger,
    orderType.prices.price && draft.price,
    hasTrailing && draft.trailing,
  ].filter((text) => typeof text === 'string');
  /** Error of the request at the initial price. Undefined before the user has submitted all required fields. */
  const requestProblem = (order: OrderDraft) => {
    if (!isSubmitted || !requiredFields.every(isPositive) || triggerProblem) return undefined;
    return problemOf(() => orderType.requestOf({ ...order, ...liveValuesAt(initialPrice), symbol }));
  };
  // Errors of the take-profit and the stop-loss are shown below their fields instead.
  const problem = isMissing(draft.amount)
    ? st('trade_error_input_quantity')
    : requestProblem({ ...draft, takeProfit: '', stopLoss: '' });
  const exitProblem = problem === undefined ? requestProblem(draft) : undefined;
  const create = () => {
    setSubmitted(true);
    // The exchange derives the direction of a trigger from the price when the order arrives. If the price has passed the trigger
    // before that, the order would wait for the price to return. Other types reject a passed trigger themselves.
    const hasTriggerOnEitherSide = orderType.prices.trigger && !orderType.rejectsPassedTrigger;
    const canMissTrigger = hasTriggerOnEitherSide && isPositive(draft.trigger) && latestPrice(symbol);
    // `build` receives the values of `typed` and `now` in one object.
    return start({
      typed: draft,
      now: () => liveValuesAt(latestPrice(symbol) ?? ''),
      build: (order) => orderType.requestOf({ ...order, symbol }),
      checks: canMissTrigger ? [createDirectionCheck(symbol, draft.trigger)] : [],
    });
  };

  const quoteFormat = { precision: finerCostDecimals(symbol), coin: symbol.quoteDisplay };
  const baseFormat = { precision: symbol.amount, coin: symbol.baseDisplay };
  const button = () => {
    if (!isPositive(draft.amount)) return st(side === 'buy' ? 'order_form_buy' : 'order_form_sell');
    if (isSpending) return st('order_form_buy_for', { amount: num(draft.amount, quoteFormat) });
    return st(side === 'buy' ? 'order_form_buy_amount' : 'order_form_sell_amount', {
      amount: num(draft.amount, baseFormat),
    });
  };
  const amount = {
    value: draft.amount,
    onChange: (text: string) => change({ amount: text }),
    problem,
  };
  const lacksTrailing = hasTrailing && isMissing(draft.trailing);
  const buyPrice = side === 'buy' && orderType.prices.price ? draft.price : '';
  /** Price at which trailing starts: the take-profit, or right at the purchase price. */
  const trailingStart = () => {
    if (hasExits) return draft.takeProfit;
    return orderType.sellsLower ? buyPrice : '';
  };
  const canLose = canTrailIntoLoss(
    { buy: buyPrice, takeProfit: trailingStart(), trailingPercent: draft.trailing },
    initialPrice,
  );
  const trailing = (
    <FieldWithError problem={lacksTrailing ? st('trade_error_input_trailing_percent') : undefined}>
      <TradeInputV2
        label={st('order_form_trailing')}
        value={draft.trailing}
        onTextChanged={(text) => change({ trailing: text })}
        precision={2}
        maxValue={99.99}
        suffix="%"
        isError={lacksTrailing}
      />
      {canLose && <Text style={style.text}>{st('order_form_trailing_loss')}</Text>}
    </FieldWithError>
  );
  return (
    <FormFrame button={button()} onPress={create} isWaiting={!funds}>
      {orderTypes.length > 1 && (
        <SliderTopBar
          items={orderTypes.map(({ title }) => ({ title: st(title) }))}
          index={draft.way}
          // The amount may be in another coin.
          onSelected={(index) => change({ way: index, amount: '' })}
        />
      )}
      <Text style={style.text}>{st(kind.text)}</Text>
      {orderType.prices.trigger && (
        <FieldWithError
          problem={isMissing(draft.trigger) ? st('trade_error_input_trigger_price') : triggerProblem}
        >
          <PriceInput
            symbol={symbol}
            label={st(orderType.prices.trigger)}
            value={draft.trigger}
            onTextChanged={(trigger) => change({ trigger })}
            isError={isMissing(draft.trigger) || triggerProblem !== undefined}
          />
        </FieldWithError>
      )}
      {orderType.prices.price && (
        <FieldWithError problem={isMissing(draft.price) ? st('trade_error_input_price') : undefined}>
          <PriceInput
            symbol={symbol}
            label={st(orderType.prices.price)}
            value={draft.price}
            onTextChanged={(price) => change({ price })}
            isError={isMissing(draft.price)}
          />
        </FieldWithError>
      )}
      {hasTrailing && trailing}
      {isSpending ? (
        <InvestField {...amount} {...quoteFormat} label={st('order_form_spend')} available={funds?.quote} />
      ) : (
        <QuantityField
          {...amount}
          {...{ symbol, funds, side }}
          label={st('order_form_amount')}
          cost={orderType.costOf({ ...draft, feeRate })}
          min={minAmountPrice.greaterThan(0) ? getMinAmount(symbol, minAmountPrice) : undefined}
        />
      )}
      {!isSpending && (
        <ParamsList
          data={[
            {
              title: st('order_form_value'),
              value: value.greaterThan(0) ? num(value, quoteFormat) : undefined,
            },
          ]}
        />
      )}
      {hasExits && (
        <AdvancedSettings isSet={isPositive(draft.takeProfit) || isPositive(draft.stopLoss)}>
          <PriceInput
            symbol={symbol}
            label={st('trade_take_profit')}
            value={draft.takeProfit}
            onTextChanged={(takeProfit) => change({ takeProfit })}
          />
          {
            // Trailing starts at the take-profit.
            isPositive(draft.takeProfit) && trailing
          }
          <PriceInput
            symbol={symbol}
            label={st('trade_stop_loss')}
            value={draft.stopLoss}
            onTextChanged={(stopLoss) => change({ stopLoss })}
          />
          <FieldProblem text={exitProblem} />
        </AdvancedSettings>
      )}
    </FormFrame>
  );
}

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
}));
