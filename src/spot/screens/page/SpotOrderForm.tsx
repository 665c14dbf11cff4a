import type { TradePageParams } from '@/trade_api/choices/tradePage';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { concatWith, filter, first, interval, map, repeat } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useBusy } from '@/component/change/busy';
import { withoutSent } from '@/component/change/withoutSent';
import { CheckBox } from '@/component/choice/CheckBox';
import { SharePicker } from '@/component/choice/SharePicker';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { TipButton } from '@/component/form/TipButton';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { ErrorText } from '@/component/text/ErrorText';
import { useSteady } from '@/component/view/useSteady';
import { costDecimals } from '@/trade_api/submit/TradeValidator';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { readTicker } from '@/market/ticker/useShownTicker';
import {
  DeclarationConfirmCommonKey,
  useInnovativeSymbolDeclarationConfirm,
} from '@/market/views/declaration/useInnovativeSymbolDeclarationConfirm';
import { PriceInput } from '@/market/views/pair/PairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import { useSpotSlippageLogic } from '@/spot/oneClick/spotSlippage';
import { useSpotOrderMode } from '@/spot/orders/spotOrderMode';
import { querySymbolTicker } from '@/trade_api/spot/tickers';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { showDepositSheet } from '@/wallet/views/walletSheets';
import { spotFormInWork } from '@/spot/orders/spotOrder';
import { SlippageChoice } from './SlippageChoice';
import { mostToBuy } from './sizeAt';
import { SpotEstimate, useSpotFees } from './SpotEstimate';
import { submitOneClickOrder } from './submitOneClickOrder';
import { shortageOf, submitSpotOrder, submitStopLimit } from './submitSpotOrder';

const sides = ['BUY', 'SELL'] as const;
/** Milliseconds after which a price that nobody knew is asked for again. */
const untilNextTry = 10_000;
/** Milliseconds after which a price that nobody typed follows the market. */
const pace = 5000;

/**
 * The price in the form. A first order needs no typing of it; what the user typed or tapped meanwhile stays. What they didn't
 * follows the market until there is an amount, which belongs to a price, and is asked for anew whenever they come back.
 */
const useOrderPrice = ({ base, quote, precision }: ExchangeSymbol, amount: string, trigger?: string) => {
  const [known, setKnown] = useState<string>();
  const [typed, setTyped] = useState<string>();
  const isActive = usePageActive();
  const typedAmount = useRef(amount);
  useLayoutEffect(() => {
    typedAmount.current = amount;
  });
  useEffect(() => {
    if (!isActive) return undefined;
    const later$ = interval(pace).pipe(
      filter(() => typedAmount.current === ''),
      map(() => readTicker(base, quote)?.latest ?? 0),
      filter(Boolean),
    );
    const asking = querySymbolTicker(base, quote)
      .pipe(repeat({ delay: untilNextTry }), first(Boolean), concatWith(later$))
      .subscribe((latest) => setKnown(new SafeDecimal(latest).toFixed(precision)));
    return () => {
      asking.unsubscribe();
      setKnown(undefined);
    };
  }, [base, quote, precision, isActive]);
  // What waits for a trigger is to trade there: at the price of now, a stop-loss would find no buyer after the fall.
  return [typed ?? trigger ?? known ?? '', setTyped] as const;
};

/** Whether an order would find nobody at its trigger: it sells for more than that, or buys for less. */
const isOutOfReach = (side: 'BUY' | 'SELL', price: string, trigger: string): boolean =>
  Number(price) > 0 &&
  Number(trigger) > 0 &&
  (side === 'SELL' ? new SafeDecimal(price).greaterThan(trigger) : new SafeDecimal(price).lessThan(trigger));

const typeTexts = {
  LIMIT: 'sf_order_type_desc_limit',
  MARKET: 'sf_order_type_desc_market',
  ONE_CLICK: 'sf_order_type_desc_one_click',
  stop_limit_pro: 'futures_order_type_desc_triggers',
} as const;

interface Props {
  symbol: ExchangeSymbol;
  /** With what the page was opened last. */
  wanted?: Pick<TradePageParams, 'side'>;
}

/** The form of one pair: a new pair gets a new, empty one. */
export const SpotOrderForm = ({ symbol, wanted }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const $st = useStr();
  const isSignedIn = useIsLogin();
  const { createOrderVerify } = useCreateOrderCheck();
  const mayTrade = useInnovativeSymbolDeclarationConfirm(DeclarationConfirmCommonKey);
  const isBusy = useBusy(spotFormInWork(symbol.symbol));
  const kind = useAppPreferences('percentageRateSetting');
  const [side, setSide] = useState<(typeof sides)[number]>('BUY');
  const [lastWanted, setLastWanted] = useState<Props['wanted']>();
  if (wanted !== lastWanted) {
    setLastWanted(wanted);
    if (wanted?.side) setSide(wanted.side);
  }
  const { modes, mode: orderType, setMode } = useSpotOrderMode(symbol);
  const { slippage, aiSlippage, isAiSlippage, setSlippage } = useSpotSlippageLogic(symbol, side);
  const { maker: waitingFeeRate, taker: feeRate } = useSpotFees();
  const isStopLimit = orderType === 'stop_limit_pro';
  const [trigger, setTrigger] = useState('');
  const [amount, setAmount] = useState('');
  const [price, setPrice] = useOrderPrice(symbol, amount, isStopLimit ? trigger : undefined);
  const [isPostOnly, setPostOnly] = useState(false);
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(
    isSignedIn,
    symbol.base,
    symbol.quote,
  );

  const isBuy = side === 'BUY';
  const isOneClick = orderType === 'ONE_CLICK';
  const isMarket = orderType === 'MARKET' || isOneClick;
  // A purchase at the best price says what it may cost.
  const isValue = isBuy && isMarket;
  // So many dollars must never become so many coins, whatever has changed the form.
  const [isValueTyped, setValueTyped] = useState(isValue);
  if (isValueTyped !== isValue) {
    setValueTyped(isValue);
    setAmount('');
  }
  const decimals = isValue ? costDecimals(symbol) : symbol.amount;
  const available = isBuy ? quoteAvailable : baseAvailable;
  const needsMoney = isSignedIn && isBuy && !isLoading && new SafeDecimal(quoteAvailable).isZero();

  const most = isBuy && !isMarket ? mostToBuy(available, price, feeRate) : new SafeDecimal(available);
  const canTrade = most.greaterThan(0);
  const partOf = (part: number) => most.times(part).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  const takeShare = useSteady((part: number) => setAmount(partOf(part).toFixed()));

  const known = isSignedIn && !isLoading ? available : undefined;
  const typed = { symbol, side, price, amount, orderType: isMarket ? 'MARKET' : 'LIMIT' } as const;
  // The money of an order on its way is no longer there for the same amount again.
  const shortage = isBusy || needsMoney ? undefined : shortageOf(typed, { available: known, feeRate });

  const submit = useSteady(() => {
    // That stands at the amount.
    if (shortage) return undefined;
    const options = {
      available: known,
      mayTrade,
      after: () => setAmount(withoutSent(amount)),
      feeRate,
      waitingFeeRate,
      verify: createOrderVerify,
      shownPrice: readTicker(symbol.base, symbol.quote)?.latest ?? 0,
    };
    const choice = { symbol, side, amount };
    if (isOneClick) return submitOneClickOrder({ ...choice, slippage, isAiSlippage }, options);
    if (isStopLimit) return submitStopLimit({ ...choice, price, trigger }, options);
    return isMarket
      ? submitSpotOrder({ ...choice, orderType: 'MARKET' }, options)
      : submitSpotOrder({ ...choice, price, orderType: 'LIMIT', isPostOnly }, options);
  });

  return (
    <View style={style.form}>
      <SliderTopBar
        items={[{ title: $st('spot_order_buy') }, { title: $st('spot_order_sell') }]}
        index={sides.indexOf(side)}
        onSelected={(index) => setSide(sides[index] ?? 'BUY')}
      />
      <View style={style.types}>
        <SliderTopBar
          style={style.type}
          items={[
            { title: $st('spot_order_limit') },
            { title: $st('word_market') },
            { title: $st('spot_order_stop') },
          ]}
          index={modes.indexOf(orderType)}
          onSelected={(index) => setMode(modes[index] ?? 'LIMIT')}
        />
        <TipButton theme={theme} tip={$st(typeTexts[orderType])} />
      </View>
      {isStopLimit && (
        <PriceInput
          symbol={symbol}
          label={$st('word_trigger_price')}
          value={trigger}
          onTextChanged={setTrigger}
          besideBook="other"
        />
      )}
      {!isMarket && (
        <PriceInput
          symbol={symbol}
          label={$st('word_price')}
          value={price}
          onTextChanged={setPrice}
          besideBook="first"
        />
      )}
      {isStopLimit && isOutOfReach(side, price, trigger) && (
        <ErrorText style={style.warning}>{$st('spot_order_stop_out_of_reach')}</ErrorText>
      )}
      <TradeInputV2
        label={$st('spot_order_amount')}
        value={amount}
        onTextChanged={setAmount}
        precision={decimals}
        suffix={isValue ? symbol.quoteDisplay : symbol.baseDisplay}
        isWrong={shortage !== undefined}
      />
      {shortage && <ErrorText style={style.warning}>{shortage}</ErrorText>}
      <SharePicker
        label={$st('word_available')}
        share={shareOfAmount(amount, most, partOf)}
        kind={kind}
        disabled={!canTrade}
        onChange={takeShare}
      />
      <SpotEstimate
        symbol={symbol}
        side={side}
        price={isMarket ? undefined : price}
        amount={amount}
        available={known}
        mustWait={orderType === 'LIMIT' && isPostOnly}
      />
      {isOneClick && <SlippageChoice slippage={slippage} advised={aiSlippage} onChange={setSlippage} />}
      {orderType === 'LIMIT' && (
        <View style={style.condition}>
          <CheckBox checked={isPostOnly} onPress={setPostOnly} label={$st('spot_order_post_only')} />
          <TipButton theme={theme} tip={$st('order_post_only_about')} />
        </View>
      )}
      {needsMoney && (
        <VButton
          type={VButtonType.primary}
          block
          text={$st('spot_order_deposit')}
          onPress={() => showDepositSheet('spot')}
        />
      )}
      {isSignedIn && !needsMoney && (
        <VButton
          type={VButtonType.primary}
          block
          loading={isBusy}
          text={$st(isBuy ? 'spot_order_buy' : 'spot_order_sell')}
          onPress={submit}
          style={isBuy ? style.buy : style.sell}
        />
      )}
      {!isSignedIn && (
        <VButton
          type={VButtonType.primary}
          block
          text={$st('spot_order_sign_in')}
          onPress={() => GotoSignInOrSignUpPage()}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  form: { flex: 1, gap: 12 },
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
  types: { flexDirection: 'row', marginEnd: -8 },
  type: { flex: 1 },
  condition: { height: 20, flexDirection: 'row', alignItems: 'center' },
  warning: { ...font.label, color: t.colorWarning },
}));
