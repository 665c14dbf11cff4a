import { useId, useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { useLastPositionMode } from '@/futures/account/positionMode';
import { ChaseRow } from '@/futures/screens/bestPrice/ChaseRow';
import { PriceInputSection } from '@/futures/screens/bestPrice/PriceInputSection';
import { useBBOState } from '@/futures/screens/bestPrice/useBBOState';
import { useBookPrices } from '@/futures/screens/bestPrice/useBookPrices';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { TriggerPriceInput } from '@/futures/screens/open/TriggerPriceInput';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { AmountField } from './AmountField';
import { OrderConditions } from './OrderConditions';
import { orderKinds, type PriceField, priceFieldsOf } from './orderEntry';
import { OrderFooter } from './OrderFooter';
import { OrderSideAndType } from './OrderSideAndType';
import { sideTextsOf, stepNames, watchedNames } from './orderTexts';
import { useOrderEntry } from './useOrderEntry';

const priceNames = {
  price: 'word_price',
  triggerPrice: 'word_trigger_price',
  low: 'grid_order_low',
  high: 'grid_order_high',
} as const satisfies Record<PriceField, string>;

/** The order form of a futures pair. Must be remounted for another pair. */
export const OrderForm = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { entry, change, suggestPrice, selectTriggerPriceType } = useOrderEntry();
  // Error message for the amount. `OrderFooter` finds and shows it; `AmountField` marks its input as invalid.
  const [amountError, setAmountError] = useState<string>();
  const errorId = useId();
  const hasAccount = useHasFuturesAccount();
  const isHedge = useLastPositionMode(hasAccount) === 'OPENCLOSE';
  // BBO is the best bid and offer: the user can take the price from the order book. `ChaseRow` then lets the order follow it.
  const bboState = useBBOState(symbol.symbol);
  // `investSide` is the unit of the amount. `isThenLimit`: a trigger order places a limit order, and not a market order.
  const { kind, side, investSide, isClosing, isThenLimit, isPostOnly, hasExits, chosenPrices } = entry;
  const { price, triggerPrice, low, high } = entry;
  // Suggests a price from the order book until the user has entered one.
  useBookPrices({
    symbol,
    side,
    field: kind === 'limit' || kind === 'trigger' ? orderKinds[kind].prices[0] : undefined,
    onSuggest: suggestPrice,
  });

  const watchedPriceOptions = (['LASTPRICE', 'MARKPRICE'] as const).map((value) => ({
    value,
    label: st(watchedNames[value]),
  }));

  return (
    <View style={style.form}>
      <OrderSideAndType {...{ kind, side, isClosing, isHedge, chosenPrices, change }} />
      {priceFieldsOf({ kind, isThenLimit }).map((field, index) => {
        const input = {
          symbol,
          label: st(priceNames[field]),
          value: { price, triggerPrice, low, high }[field],
          onTextChanged: (text: string) =>
            change({
              [field]: text,
              chosenPrices: chosenPrices.includes(field) ? chosenPrices : [...chosenPrices, field],
            }),
          // The first field takes prices that are tapped in the order book, unless another field has the focus.
          takesTappedPrices: index === 0 ? 'unlessTyping' : 'ifFocused',
        } as const;
        if (kind === 'limit')
          return <PriceInputSection key={field} {...input} side={side} bboState={bboState} />;
        if (field !== 'triggerPrice') return <PriceInput key={field} {...input} />;
        return (
          <TriggerPriceInput
            key={field}
            {...input}
            suffix={
              <SimpleDropDownSelector
                label={st('exits_watched')}
                value={entry.triggerPriceType}
                options={watchedPriceOptions}
                onSelect={selectTriggerPriceType}
              />
            }
          />
        );
      })}
      {kind === 'limit' && bboState.isOn && (
        <ChaseRow
          symbol={symbol}
          // Unlike the one-click form, this form always takes prices as traded.
          displayedPair={symbol}
          sides={[side]}
          tier={bboState.tier}
          chase={entry.chase}
          onChange={(chase) => change({ chase })}
        />
      )}
      {kind === 'grid' && (
        <>
          <TradeInputV2
            label={st('gird_row_count')}
            value={entry.count}
            onTextChanged={(count) => change({ count })}
            precision={0}
            maxValue={50}
          />
          <SimpleDropDownSelector
            label={st('close_split_steps')}
            value={entry.steps}
            options={(['arithmetic', 'geometric'] as const).map((value) => ({
              value,
              label: st(stepNames[value]),
            }))}
            onSelect={(steps) => change({ steps })}
            style={style.menu}
          />
        </>
      )}
      <AmountField amount={entry.amount} {...{ symbol, kind, investSide, amountError, errorId, change }} />
      <OrderFooter
        symbol={symbol}
        entry={entry}
        bboState={bboState}
        title={st(sideTextsOf({ isHedge, isClosing })[side])}
        change={change}
        errorId={errorId}
        onAmountError={setAmountError}
      >
        <OrderConditions {...{ kind, isThenLimit, isPostOnly, isClosing, isHedge, hasExits, change }} />
      </OrderFooter>
    </View>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  menu: { borderRadius: corner.control, backgroundColor: t.fill },
}));
