import { useState } from 'react';
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { createDirectionCheck } from '@/bot/change/position/triggers';
import type { BotFormProps } from '@/bot/create/BotKind';
import { useFeeRate } from '@/bot/grid/feeRate';
import { problemOf } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { triggerProblemOf } from '@/bot/orders/smartTrade';
import { finerCostDecimals } from '@/bot/orderSize/limits';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { usePriceAtRender } from '@/bot/screens/create/components/usePriceAtRender';
import { useFormDraft } from '@/component/form/FormScope';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { latestPrice, useDerivedFromPrice } from '@/market/ticker/latestPrice';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { PriceField } from './FieldWithError';
import { choices, type OrderDraft, draftOf } from './orderDraft';
import { canLoseByTrailing, minAmountOf, orderPriceOf } from './orderPrices';
import { type LiveValues, orderKinds } from './orderTypes';
import { QuantityField } from './QuantityField';
import { TrailingField } from './TrailingField';

/**
 * Form for orders that wait for a price, such as a stop-limit order. `orderKinds` lists the order types of each kind, which are
 * shown as tabs, and the fields of each type.
 */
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
  // `way` is the index of the selected tab.
  const orderType = orderTypes[draft.way];
  const triggerProblem = useDerivedFromPrice(symbol, (price) => {
    if (!orderType?.rejectsPassedTrigger || !isPositive(draft.trigger) || !price) return undefined;
    return triggerProblemOf(orderType.side, draft.trigger, price);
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
  const value = orderPriceOf(orderType, draft).times(draft.amount);
  const isMissing = (text: string) => isSubmitted && !isPositive(text);
  // Texts of the price and trailing fields that this order type has.
  const requiredFields = [
    orderType.prices.trigger && draft.trigger,
    orderType.prices.price && draft.price,
    hasTrailing && draft.trailing,
  ].filter((text) => typeof text === 'string');
  /**
   * Checks a draft by building its request, which fails if a value is invalid. Undefined if it is valid, and as long as other
   * errors come first: the user hasn't pressed the button yet, or another field shows that it is empty or wrong.
   */
  const requestProblem = (order: OrderDraft) => {
    if (!isSubmitted || !requiredFields.every(isPositive) || triggerProblem) return undefined;
    return problemOf(() => orderType.requestOf({ ...order, ...liveValuesAt(initialPrice), symbol }));
  };
  // Checks the draft first without take-profit and stop-loss, and shows an error below the amount. If only the whole draft has an
  // error, it is due to the take-profit or the stop-loss, and shown below these.
  const amountProblem = isMissing(draft.amount)
    ? st('trade_error_input_quantity')
    : requestProblem({ ...draft, takeProfit: '', stopLoss: '' });
  const exitProblem = amountProblem === undefined ? requestProblem(draft) : undefined;
  const create = () => {
    setSubmitted(true);
    // A trigger above the price waits for a rise, one below for a fall. The exchange decides which when the order arrives: if the
    // price passes the trigger before, the order would wait for the price to return. So nothing is sent then.
    const hasTriggerOnEitherSide = orderType.prices.trigger && !orderType.rejectsPassedTrigger;
    const needsDirectionCheck = hasTriggerOnEitherSide && isPositive(draft.trigger) && latestPrice(symbol);
    // Checks, confirms and creates the order. `build` gets `typed` together with the current values that `now` returns.
    return start({
      typed: draft,
      now: () => liveValuesAt(latestPrice(symbol) ?? ''),
      build: (order) => orderType.requestOf({ ...order, symbol }),
      checks: needsDirectionCheck ? [createDirectionCheck(symbol, draft.trigger)] : [],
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
    problem: amountProblem,
  };
  const trailing = (
    <TrailingField
      value={draft.trailing}
      onChange={(text) => change({ trailing: text })}
      isMissing={hasTrailing === true && isMissing(draft.trailing)}
      canLose={canLoseByTrailing(orderType, draft, initialPrice)}
    />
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
        <PriceField
          symbol={symbol}
          label={st(orderType.prices.trigger)}
          value={draft.trigger}
          onTextChanged={(trigger) => change({ trigger })}
          problem={isMissing(draft.trigger) ? st('trade_error_input_trigger_price') : triggerProblem}
        />
      )}
      {orderType.prices.price && (
        <PriceField
          symbol={symbol}
          label={st(orderType.prices.price)}
          value={draft.price}
          onTextChanged={(price) => change({ price })}
          problem={isMissing(draft.price) ? st('trade_error_input_price') : undefined}
        />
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
          min={minAmountOf(orderType, draft, symbol)}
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
