/*
 * Gathers what is needed to open a one-click position: direction, order type, leverage, money and
 * exits. What is typed lives in one `OpeningEntry`, changed through `change`, while the leverage,
 * the amount and the exits come from hooks of `SimpleFuturesProcessor`. The kind of funding cuts
 * across these: it decides which order types are offered, which leverage applies, and where the
 * amount and the available money come from. All of it is handed to `OpeningFoot`, which works out
 * the figures and opens the position.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SliderBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { PriceInput } from '@/market/views/pair/PairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences, useFuturesOrderType } from '@/trade_api/choices/appPreferences';
import { textOf } from '@/trade_api/orders/fields';
import { useCoinBalance } from '@/wallet/balances/balanceHooks';
import { type Funding, useFunding } from '../../../oneClick/funding';
import { investErrorInfo } from '../../../oneClick/investErrorInfo';
import { SimpleFuturesProcessor } from '../../../oneClick/SimpleFuturesProcessor';
import { usePositionLimit } from '../../../oneClick/usePositionLimit';
import { useLeverageConfigRow } from '../../../pair/leverageTiers';
import type { OneClickOrderMode } from '../../../terms/oneClick';
import { OrderTypeMenu } from '../../order/OrderTypeMenu';
import { useBookPrices } from '../../order/useBookPrices';
import { useMayTrade } from '../../order/useMayTrade';
import { FundingMenu } from './FundingMenu';
import { LeverageMenu } from './LeverageMenu';
import { MarginModeMenu } from './MarginModeMenu';
import { MoneyFields } from './MoneyFields';
import { emptyEntry, type OpeningEntry } from './openingEntry';
import { OpeningFoot } from './OpeningFoot';
import { isOrderMode, isWaitingMode, orderModes } from './orderModes';
import { getTradeButtonMainSetting } from './tradeButtons';
import { useDefaultInvest } from './useDefaultInvest';

/** What each kind of money may be used for. */
const modesOf: Record<Funding['source'], readonly OneClickOrderMode[]> = {
  own: Object.keys(orderModes).filter(isOrderMode),
  bonus: ['Market'],
  stage: ['Market', 'Limit'],
};

/**
 * A ceiling next to the pair's own: a pair that allows 100 gives 15 here, one that allows 10 gives
 * 10.
 */
const mostWithBonus = 15;

/** The leverage of the next position. One that a bonus pays begins low, and is not remembered. */
const useOpeningLeverage = (symbol: ExchangeSymbol, { source }: Funding) => {
  const [chosen, choose] = SimpleFuturesProcessor.useLeverage(symbol);
  // Lives as long as the form does. It is cut to `max` on reading, so on a pair that allows 3 the
  // starting 5 is shown and used as 3.
  const [withBonus, setWithBonus] = useState(5);
  const { maxLeverage, realMaxLeverage } = useLeverageConfigRow(symbol.symbol);
  const isBonus = source === 'bonus';
  const max = isBonus ? Math.min(mostWithBonus, maxLeverage) : maxLeverage;
  return {
    max,
    leverage: isBonus ? Math.min(withBonus, max) : chosen,
    // A leverage picked for a bonus goes to the local state, so it doesn't overwrite the one
    // chosen for the user's own money.
    onLeverage: (leverage: number) => (isBonus ? setWithBonus(leverage) : choose(leverage)),
    isKnown: realMaxLeverage !== undefined,
  };
};

/** The simple way to open a position: an amount and a direction are enough. Another pair needs a form of its own. */
export const OneClickForm = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { base, quote } = symbol;
  // Compared with `symbol` by identity further down, to tell whether the user sees another pair
  // than the one that is traded.
  const shown = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const mayTrade = useMayTrade();
  const { funding, offered } = useFunding(symbol, mayTrade);
  const stored = useFuturesOrderType(true);
  // The stored order type is read once, when the form is first drawn. One that this form doesn't
  // know becomes `Market`.
  const [typed, setEntry] = useState(() => emptyEntry(isOrderMode(stored) ? stored : 'Market'));
  const modes = modesOf[funding.source];
  // The typed mode is overruled, not overwritten. With `Limit` typed, a bonus makes the entry
  // `Market`, and going back to own money brings `Limit` back.
  const entry: OpeningEntry = modes.includes(typed.mode) ? typed : { ...typed, mode: 'Market' };
  // Any change counts as the start of a new order and clears `isSent`, unless `part` sets it: it
  // is spread last for that reason. Working from `last` lets several changes in one event add up.
  const change = (part: Partial<OpeningEntry>) => setEntry((last) => ({ ...last, isSent: false, ...part }));
  const { side, mode, price, share, isSent } = entry;
  const isWaiting = isWaitingMode(mode);

  // `isKnown` is split off so that the rest can be spread into `LeverageMenu`.
  const { isKnown, ...leverageProps } = useOpeningLeverage(symbol, funding);
  const { leverage } = leverageProps;
  const [chosenInvest, setInvestInfo] = SimpleFuturesProcessor.useInvestInfo({
    coin: quote,
    defaultInvest: useDefaultInvest(symbol, leverage),
  });
  // Own money uses the chosen info in full, a stage just its `invest`. A bonus ignores what was
  // typed: its amount is fixed.
  const investInfo = {
    own: chosenInvest,
    bonus: { invest: funding.source === 'bonus' ? funding.amount : '' },
    stage: { invest: chosenInvest.invest },
  }[funding.source];
  const balance = useCoinBalance(quote, mayTrade)?.available;
  // Undefined stands for not known yet, which differs from '0' and keeps the buttons loading. For
  // a bonus, what is available is the very amount invested.
  const available = {
    own: balance === undefined ? undefined : new SafeDecimal(balance).toFixed(),
    bonus: investInfo.invest,
    stage: funding.source === 'stage' ? funding.left : undefined,
  }[funding.source];
  const limit = usePositionLimit({ base, quote, leverage, active: mayTrade && isKnown }).value;
  const investMax = textOf(limit?.max_invest);
  // No error is worked out until the limits and the available money are known and the amount is
  // above zero. After sending it stays off until the next change, so an amount already spent isn't
  // measured against what is left.
  const check =
    limit && available !== undefined && Number(investInfo.invest) > 0 && !isSent
      ? investErrorInfo({
          investInfo,
          available,
          investMin: textOf(limit.min_invest),
          investMax,
          quote: symbol.quoteDisplay,
          pureInvestError: true,
        })
      : undefined;

  const exits = SimpleFuturesProcessor.useTPSLOnOpen({ isSFMarketMode: !isWaiting });
  const hasBothButtons = useAppPreferences('showFuturesMultiOrderButton');
  const titles = getTradeButtonMainSetting({ str: st, value: useAppPreferences('SFTradeButtonText') });

  useBookPrices({
    symbol: shown,
    side,
    // The book of the shown pair is close to that of a coin-margined one, but another.
    field: isWaiting && shown === symbol ? 'price' : undefined,
    // Suggestions fill the price until the user types or picks one. They go through `setEntry`, as
    // `change` would clear `isSent` with each suggestion.
    onSuggest: (_, suggested) =>
      setEntry((last) => (last.isPriceChosen ? last : { ...last, price: suggested })),
    // A price picked from the book counts like a typed one and stops the suggestions. Orders that
    // don't wait have no price field, so it is ignored for them.
    onChoose: (chosen) => {
      if (isWaiting) change({ price: chosen, isPriceChosen: true });
    },
  });

  return (
    <View style={style.form}>
      <View style={style.bar}>
        <MarginModeMenu symbol={symbol} />
        <LeverageMenu {...leverageProps} />
      </View>
      {!hasBothButtons && (
        <SliderBar
          items={titles.map((title, value) => ({ title, value }))}
          value={side === 'BUY' ? 0 : 1}
          onSelected={(tab) => {
            // The price belonged to the other side of the book. With `isPriceChosen` off again,
            // the next suggestion may fill the empty field.
            change({ side: tab === 0 ? 'BUY' : 'SELL', price: '', isPriceChosen: false });
            // A price that takes the profit of one direction is the loss of the other.
            const { profit, loss } = exits.TPSL;
            // One exit set by price is enough to clear them. Exits set by rate or amount don't
            // depend on the direction in this way and stay.
            if ([profit, loss].some((exit) => exit?.mode === 'simple_price')) exits.clearTPSLValue();
          }}
        />
      )}
      <OrderTypeMenu
        value={mode}
        offered={modes}
        texts={orderModes}
        onSelect={(next) => change({ mode: next, price: '', isPriceChosen: false })}
      />
      {offered.length > 1 && <FundingMenu symbol={symbol} funding={funding} offered={offered} />}
      {isWaiting && (
        <PriceInput
          symbol={shown}
          label={st(mode === 'Limit' ? 'futures_price' : 'futures_trigger_price')}
          value={price}
          onTextChanged={(text) => change({ price: text, isPriceChosen: true })}
        />
      )}
      <MoneyFields
        symbol={symbol}
        funding={funding}
        investInfo={investInfo}
        share={share}
        available={available}
        investMax={investMax}
        error={check?.error?.message}
        onChange={(next, part) => {
          // The amount and its share are kept in two places and must be changed together. `change`
          // also clears `isSent`, which lets the amount be checked again.
          setInvestInfo(next);
          change({ share: part });
        }}
      />
      <OpeningFoot
        symbol={symbol}
        shown={shown}
        entry={entry}
        change={change}
        leverage={leverage}
        investInfo={investInfo}
        exits={exits}
        funding={funding}
        available={available}
        titles={titles}
        isReady={isKnown && available !== undefined}
      />
    </View>
  );
};

const styles = createStyles(() => ({
  form: { gap: 8 },
  bar: { flexDirection: 'row', gap: 6 },
}));
