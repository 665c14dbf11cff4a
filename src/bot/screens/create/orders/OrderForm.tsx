import { useState } from 'react';
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { createDirectionCheck } from '@/bot/change/position/triggers';
import type { BotFormProps } from '@/bot/create/BotKind';
import { useFeeRate } from '@/bot/grid/feeRate';
import { isPositive } from '@/bot/isPositive';
import { triggerProblemOf } from '@/bot/orders/smartTrade';
import { orderCostDecimals } from '@/bot/orderSize/moneyDecimals';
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
import { draftOf, fieldsKeptForOtherPairs, type OrderDraft } from './orderDraft';
import { minAmountOf, orderPriceOf } from './orderPrices';
import { orderProblemsOf } from './orderProblems';
import { type LiveValues, orderTypesByKind } from './orderTypes';
import { QuantityField } from './QuantityField';
import { TrailingField } from './TrailingField';

/**
 * Form for orders that wait for a price, such as a stop-limit order. A bot kind can have several order types, which are shown as
 * tabs and have different fields.
 */
export default function OrderForm({ kind, symbol, funds, seed, start }: BotFormProps) {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const orderTypes = orderTypesByKind[kind.key] ?? [];
  const [draft, setDraft] = useFormDraft(fieldsKeptForOtherPairs, () => draftOf(seed?.order, orderTypes));
  const [isSubmitted, setSubmitted] = useState(false);
  const change = (changes: Partial<OrderDraft>) => setDraft((last) => ({ ...last, ...changes }));
  const feeRate = useFeeRate(symbol, 'taker');
  const initialPrice = usePriceAtRender(symbol);
  // `way` is the index of the selected tab.
  const orderType = orderTypes[draft.way];
  const triggerProblem = useDerivedFromPrice(symbol, (price) => {
    // Other triggers can be above or below the current price.
    if (orderType?.trigger !== 'betterThanLatest') return undefined;
    if (!isPositive(draft.trigger) || !price) return undefined;
    return triggerProblemOf(orderType.side, draft.trigger, price);
  });
  if (!orderType) return null;

  // With `isSpending`, the amount is in the quote coin.
  const { side, priceLabel, requiresTrailing, isSpending, hasExits } = orderType;
  const liveValuesAt = (latest: string): LiveValues => ({
    latest,
    feeRate,
    baseAvailable: funds?.base ?? Number.NaN,
    quoteAvailable: funds?.quote ?? Number.NaN,
  });
  const value = orderPriceOf(orderType, draft).times(draft.amount);
  const problems = orderProblemsOf(orderType, draft, {
    symbol,
    isSubmitted,
    liveValues: liveValuesAt(initialPrice),
    triggerProblem,
  });
  const create = () => {
    setSubmitted(true);
    // If the trigger can be on either side, one above the price waits for a rise, and one below for a fall. The exchange decides
    // which when the order arrives: if the price passes the trigger before, the order would wait for the price to return. So
    // nothing is sent then.
    const needsDirectionCheck =
      orderType.trigger === 'anyPrice' && isPositive(draft.trigger) && latestPrice(symbol);
    // Checks, confirms and creates the order. `build` gets `typed` together with the current values that `now` returns.
    return start({
      typed: draft,
      now: () => liveValuesAt(latestPrice(symbol) ?? ''),
      build: (order) => orderType.requestOf({ ...order, symbol }),
      checks: needsDirectionCheck ? [createDirectionCheck(symbol, draft.trigger)] : [],
    });
  };

  const quoteFormat = { precision: orderCostDecimals(symbol), coin: symbol.quoteDisplay };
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
    problem: problems.amount,
  };
  const trailingField = (
    <TrailingField
      value={draft.trailing}
      onChange={(text) => change({ trailing: text })}
      isMissing={Boolean(problems.trailing)}
      canLose={orderType.canSellAtLoss?.(draft, initialPrice) ?? false}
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
      {orderType.trigger && (
        <PriceField
          symbol={symbol}
          label={st('word_trigger_price')}
          value={draft.trigger}
          onTextChanged={(trigger) => change({ trigger })}
          problem={problems.trigger}
        />
      )}
      {priceLabel && (
        <PriceField
          symbol={symbol}
          label={st(priceLabel)}
          value={draft.price}
          onTextChanged={(price) => change({ price })}
          problem={problems.price}
        />
      )}
      {requiresTrailing && trailingField}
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
            // Optional: the take-profit can wait until the price has fallen back by this distance.
            isPositive(draft.takeProfit) && trailingField
          }
          <PriceInput
            symbol={symbol}
            label={st('trade_stop_loss')}
            value={draft.stopLoss}
            onTextChanged={(stopLoss) => change({ stopLoss })}
          />
          <FieldProblem text={problems.exits} />
        </AdvancedSettings>
      )}
    </FormFrame>
  );
}

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
}));
