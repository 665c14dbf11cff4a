import Settings from 'lucide-react-native/icons/settings-2';
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { writtenDecimals } from '@/market/catalogue/writtenDecimals';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { toPadded } from '@/network/number/formatNumber';
import { textOf } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  GetAppPreferences,
  useAppPreferences,
  useFuturesOrderType,
} from '@/trade_api/choices/appPreferences';
import { useOneClickMoney } from '../../../oneClick/useOneClickMoney';
import { type Funding, isFundingFor, mostLeverageWith, useFunding } from '../../../open/funding';
import { investErrorInfo } from '../../../open/investErrorInfo';
import { useLeverage, useInvestInfo } from '../../../open/openingChoices';
import { usePositionLimit } from '../../../open/usePositionLimit';
import { useTPSLOnOpen } from '../../../open/useTPSLOnOpen';
import { useLeverageConfigRow } from '../../../pair/leverageTiers';
import { getBBOPrice } from '../../../terms/bboTiers';
import { isWaitingMode, type OneClickOrderMode } from '../../../terms/oneClick';
import { ChaseRow } from '../../pieces/bestPrice/ChaseRow';
import { PriceInputSection } from '../../pieces/bestPrice/PriceInputSection';
import { useBBOState, useLiveBook } from '../../pieces/bestPrice/useBBOState';
import { useBookPrices } from '../../pieces/bestPrice/useBookPrices';
import { OnceGuide } from '../../pieces/OnceGuide';
import { useMayTrade } from '../../pieces/useMayTrade';
import { OrderTypeMenu } from '../byHand/OrderTypeMenu';
import { openButtonSettings } from './buttonSettings';
import { BuySellBar } from './BuySellBar';
import { CMPriceTip } from './CMPriceTip';
import { FundingMenu } from './FundingMenu';
import { LeverageMenu } from './LeverageMenu';
import { MarginModeMenu } from './MarginModeMenu';
import { MoneyFields } from './MoneyFields';
import { emptyEntry, type OpeningEntry } from './openingEntry';
import { OpeningFoot } from './OpeningFoot';
import { isOrderMode, modeOf, modesOfStage, orderModes } from './orderModes';
import { OtherPair } from './OtherPair';
import { getTradeButtonMainSetting } from './tradeButtons';
import { TriggerPriceField } from './TriggerPriceField';
import { useDefaultInvest } from './useDefaultInvest';

/** What each kind of money may be used for. */
const modesOf: Record<Funding['source'], readonly OneClickOrderMode[]> = {
  own: Object.keys(orderModes).filter(isOrderMode),
  bonus: ['Market'],
  stage: ['Market', 'Limit'],
};

/** The leverage of the next position. One that a bonus pays begins low, and is not remembered. */
const useOpeningLeverage = (symbol: ExchangeSymbol, funding: Funding) => {
  const st = useStr();
  const [chosen, choose] = useLeverage(symbol, (leverage) => {
    if (GetAppPreferences('cancelLeverageToast'))
      toast(st('simple_futures_leverage_symbol_changed_exceeded', { leverage }));
  });
  const [withBonus, setWithBonus] = useState(5);
  const { maxLeverage, realMaxLeverage } = useLeverageConfigRow(symbol.symbol);
  const isBonus = funding.source === 'bonus';
  const max = mostLeverageWith(funding, maxLeverage);
  return {
    max,
    leverage: isBonus ? Math.min(withBonus, max) : chosen,
    onLeverage: (leverage: number) => (isBonus ? setWithBonus(leverage) : choose(leverage)),
    isKnown: realMaxLeverage !== undefined,
  };
};

/** The simple way to open a position: an amount and a direction are enough. Another pair needs a form of its own. */
export const OneClickForm = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  const st = useStr();
  const { base, quote } = symbol;
  const shown = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const mayTrade = useMayTrade();
  const { funding, excluded, offered, hasEnded, isKnown: isPayerKnown } = useFunding(symbol, mayTrade);
  const stored = useFuturesOrderType(true);
  const [typed, setEntry] = useState(() => emptyEntry(modeOf(stored)));
  const modes = modesOf[funding.source];
  const entry: OpeningEntry = modes.includes(typed.mode) ? typed : { ...typed, mode: 'Market' };
  const change = (part: Partial<OpeningEntry>) => setEntry((last) => ({ ...last, isSent: false, ...part }));
  const { side, mode, price, share, isSent } = entry;
  const isWaiting = isWaitingMode(mode);
  const bboState = useBBOState(symbol.symbol);

  const { isKnown, ...leverageProps } = useOpeningLeverage(symbol, funding);
  const { leverage } = leverageProps;
  const [chosenInvest, setInvestInfo] = useInvestInfo({
    coin: quote,
    defaultInvest: useDefaultInvest(symbol, leverage),
  });
  const investInfo = {
    own: chosenInvest,
    bonus: { invest: funding.source === 'bonus' ? funding.amount : '' },
    stage: { invest: chosenInvest.invest },
  }[funding.source];
  const balance = useOneClickMoney(quote, mayTrade);
  const available = {
    own: balance === undefined ? undefined : new SafeDecimal(balance).toFixed(),
    bonus: investInfo.invest,
    stage: funding.source === 'stage' ? funding.left : undefined,
  }[funding.source];
  const limit = usePositionLimit({ base, quote, leverage, active: mayTrade && isKnown }).value;
  const investMax = textOf(limit?.max_invest);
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

  const exits = useTPSLOnOpen({ isAtMarket: !isWaiting });
  const hasBothButtons = useAppPreferences('showFuturesMultiOrderButton');
  const titles = getTradeButtonMainSetting({ str: st, value: useAppPreferences('SFTradeButtonText') });

  useBookPrices({
    symbol: shown,
    side,
    // The book of the shown pair is close to that of a coin-margined one, but another.
    field: mode === 'Limit' && shown === symbol ? 'price' : undefined,
    onSuggest: (_, suggested) =>
      setEntry((last) => (last.isPriceChosen ? last : { ...last, price: suggested })),
  });
  const isAsked = mode === 'Limit' && shown !== symbol && price === '' && !entry.isPriceChosen;
  const book = useLiveBook(symbol, isAsked);
  const best = book && getBBOPrice(side, { direction: 'counterparty', level: 1 }, book);
  if (best) setEntry((last) => ({ ...last, price: toPadded(best, writtenDecimals(shown)) }));

  const priceField = {
    value: price,
    onTextChanged: (text: string) => change({ price: text, isPriceChosen: true }),
    precision: shown.precision,
    suffix: shown.quoteDisplay,
    besideBook: 'first',
  } as const;

  const missingOf = () => {
    if (!isKnown) return 'leverage';
    return isPayerKnown && available !== undefined ? undefined : 'balance';
  };

  const isPaidByUser = isPayerKnown && funding.source === 'own';
  const fundingMenu = (offered.length > 1 || !isPayerKnown) && (
    <FundingMenu symbol={symbol} funding={isPayerKnown ? funding : undefined} offered={offered} />
  );

  if (excluded || hasEnded)
    return (
      <View style={style.form}>
        <View style={style.bar}>
          <MarginModeMenu symbol={symbol} />
        </View>
        <OtherPair shown={shown} funding={excluded} />
      </View>
    );
  return (
    <View style={style.form}>
      <View style={style.bar}>
        <MarginModeMenu symbol={symbol} />
        <LeverageMenu symbol={symbol} {...leverageProps} />
      </View>
      {!hasBothButtons && (
        <BuySellBar
          titles={titles}
          value={side}
          onChange={(next) => {
            change({ side: next, price: '', isPriceChosen: false });
            // A price that takes the profit of one direction is the loss of the other.
            exits.setTPSL(
              exits.TPSL.filter(({ by }) => by === 'price').map((exit) => ({ ...exit, value: '' })),
            );
          }}
        />
      )}
      <View style={style.bar}>
        <View style={style.type}>
          <OrderTypeMenu
            value={mode}
            offered={modes}
            texts={funding.source === 'stage' ? modesOfStage(funding.kind) : orderModes}
            renewed={bboState.isOffered ? 'Limit' : undefined}
            onSelect={(next) => change({ mode: next, price: '', isPriceChosen: false })}
          />
        </View>
        {isPaidByUser && fundingMenu}
        <TouchableOpacity
          aria-label={st('one_click_buttons')}
          hitSlop={4}
          onPress={openButtonSettings}
          style={style.settings}
        >
          <Settings size={16} color={accent} />
        </TouchableOpacity>
      </View>
      {!isPaidByUser && fundingMenu}
      <OnceGuide
        // The form moves with its mode anyway.
        key={mode}
        name="bonusPaymentExplained"
        text={st('bonus_pay_guide')}
        isDue={
          !isWaiting &&
          funding.source === 'own' &&
          offered.some((one) => one.source === 'bonus' && isFundingFor(one, symbol))
        }
      />
      {mode === 'Trigger' && (
        <TriggerPriceField
          symbol={symbol}
          shown={shown}
          value={price}
          onTextChanged={priceField.onTextChanged}
        />
      )}
      {mode === 'Limit' && (
        <PriceInputSection
          symbol={symbol}
          side={side}
          bboState={bboState}
          label={st('word_price')}
          {...priceField}
        />
      )}
      {isWaiting && shown !== symbol && (
        <CMPriceTip tip={st('one_click_turned_price')} desc={st('one_click_turned_price_about')} />
      )}
      {mode === 'Limit' && bboState.isOn && (
        <ChaseRow
          symbol={symbol}
          shown={shown}
          sides={hasBothButtons ? ['BUY', 'SELL'] : [side]}
          tier={bboState.tier}
          chase={entry.chase}
          onChange={(chase) => change({ chase })}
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
          setInvestInfo(next);
          change({ share: part });
        }}
      />
      <OpeningFoot
        symbol={symbol}
        shown={shown}
        entry={entry}
        bboState={bboState}
        change={change}
        leverage={leverage}
        investInfo={investInfo}
        exits={exits}
        funding={funding}
        available={available}
        titles={titles}
        missing={missingOf()}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 8 },
  bar: { flexDirection: 'row', gap: 6 },
  type: { flex: 1, minWidth: 0 },
  settings: {
    width: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: t.fill,
  },
}));
