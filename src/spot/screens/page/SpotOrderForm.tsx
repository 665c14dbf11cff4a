import { useEffect, useState } from 'react';
import { DeviceEventEmitter, Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { usePageActive } from '@/base/activity/usePageActive';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useBusy } from '@/component/change/busy';
import { CheckBox } from '@/component/choice/CheckBox';
import { SharePicker } from '@/component/choice/SharePicker';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { costDecimals } from '@/futures/order/TradeValidator';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { FUTURE_ORDER_BOOK } from '@/market/views/orderBook/futureOrderBookEvent';
import { PriceInput } from '@/market/views/pair/PairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SetAppPreferences, useAppPreferences } from '@/trade_api/choices/appPreferences';
import { querySymbolTicker } from '@/trade_api/spot/tickers';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import {
  DeclarationConfirmCommonKey,
  useInnovativeSymbolDeclarationConfirm,
} from '../declaration/useInnovativeSymbolDeclarationConfirm';
import { SpotEstimate } from './SpotEstimate';
import { submitSpotOrder, submitStopLimit } from './submitSpotOrder';

const sides = ['BUY', 'SELL'] as const;
const types = ['LIMIT', 'MARKET', 'stop_limit_pro'] as const;

/** The form of one pair: a new pair gets a new, empty one. */
export const SpotOrderForm = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  const isSignedIn = useIsLogin();
  const { createOrderVerify } = useCreateOrderCheck();
  const mayTrade = useInnovativeSymbolDeclarationConfirm(DeclarationConfirmCommonKey);
  const isBusy = useBusy(`spot/order/${symbol.symbol}`);
  const kind = useAppPreferences('percentageRateSetting');
  const [side, setSide] = useState<(typeof sides)[number]>('BUY');
  const storedType = useAppPreferences('spotOrderType');
  const orderType = types.find((type) => type === storedType) ?? 'LIMIT';
  const [trigger, setTrigger] = useState('');
  const [price, setPrice] = useState('');
  const [isPostOnly, setPostOnly] = useState(false);
  const [amount, setAmount] = useState('');
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(
    isSignedIn,
    symbol.base,
    symbol.quote,
  );

  const isActive = usePageActive();
  useEffect(() => {
    // The futures page beside this one has a book too.
    if (!isActive) return undefined;
    const taps = DeviceEventEmitter.addListener(FUTURE_ORDER_BOOK, (tapped: number) =>
      setPrice(new SafeDecimal(tapped).toFixed(symbol.precision)),
    );
    return () => taps.remove();
  }, [isActive, symbol.precision]);

  // A first order needs no typing of a price. What the user typed or tapped meanwhile stays.
  useEffect(() => {
    const asking = querySymbolTicker(symbol.base, symbol.quote).subscribe({
      next: (latest) => {
        if (latest) setPrice((typed) => typed || new SafeDecimal(latest).toFixed(symbol.precision));
      },
      // The field stays empty.
      error: () => {},
    });
    return () => asking.unsubscribe();
  }, [symbol.base, symbol.quote, symbol.precision]);

  const isBuy = side === 'BUY';
  const isMarket = orderType === 'MARKET';
  const isStopLimit = orderType === 'stop_limit_pro';
  // A purchase at the best price says what it may cost.
  const isValue = isBuy && isMarket;
  const decimals = isValue ? costDecimals(symbol) : symbol.amount;
  const available = isBuy ? quoteAvailable : baseAvailable;
  const most =
    isBuy && !isMarket
      ? Number(price) > 0
        ? new SafeDecimal(available).div(price)
        : new SafeDecimal(0)
      : new SafeDecimal(available);
  const share = most.greaterThan(0) ? Math.min(1, new SafeDecimal(amount || 0).div(most).toNumber()) : 0;

  const submit = () => {
    const options = { available, mayTrade, after: () => setAmount('') };
    const choice = { symbol, side, amount, price: isMarket ? undefined : price };
    void (isStopLimit
      ? submitStopLimit({ ...choice, trigger }, options)
      : submitSpotOrder(
          { ...choice, orderType, isPostOnly: !isMarket && isPostOnly },
          { ...options, verify: createOrderVerify },
        ));
  };

  return (
    <View style={style.form}>
      <SliderTopBar
        items={[{ title: $st('spot_order_buy') }, { title: $st('spot_order_sell') }]}
        index={sides.indexOf(side)}
        onSelected={(index) => {
          setSide(sides[index] ?? 'BUY');
          setAmount('');
        }}
      />
      <SliderTopBar
        items={[
          { title: $st('spot_order_limit') },
          { title: $st('spot_order_market') },
          { title: $st('spot_order_stop') },
        ]}
        index={types.indexOf(orderType)}
        onSelected={(index) => {
          SetAppPreferences('spotOrderType', types[index] ?? 'LIMIT');
          setAmount('');
        }}
      />
      {isStopLimit && (
        <PriceInput
          symbol={symbol}
          label={$st('spot_order_trigger')}
          value={trigger}
          onTextChanged={setTrigger}
        />
      )}
      {!isMarket && (
        <PriceInput symbol={symbol} label={$st('spot_order_price')} value={price} onTextChanged={setPrice} />
      )}
      <TradeInputV2
        label={$st('spot_order_amount')}
        value={amount}
        onTextChanged={setAmount}
        precision={decimals}
        suffix={isValue ? symbol.quoteDisplay : symbol.baseDisplay}
      />
      <SharePicker
        label={$st('spot_order_available')}
        share={share}
        kind={kind}
        disabled={!most.greaterThan(0)}
        onChange={(part) =>
          setAmount(most.times(part).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).toFixed())
        }
      />
      <View style={style.row}>
        <Text style={style.note}>{$st('spot_order_available')}</Text>
        <Text style={style.note}>
          {isSignedIn && !isLoading ? $num(available, { precision: 8 }) : '--'}{' '}
          {isBuy ? symbol.quoteDisplay : symbol.baseDisplay}
        </Text>
      </View>
      <SpotEstimate
        symbol={symbol}
        side={side}
        price={isMarket ? undefined : price}
        amount={amount}
        available={isSignedIn && !isLoading ? available : undefined}
      />
      {orderType === 'LIMIT' && (
        <CheckBox checked={isPostOnly} onPress={setPostOnly} label={$st('spot_order_post_only')} />
      )}
      {isSignedIn ? (
        <VButton
          type={VButtonType.primary}
          block
          loading={isBusy}
          disabled={isLoading}
          text={$st(isBuy ? 'spot_order_buy' : 'spot_order_sell')}
          onPress={submit}
          style={isBuy ? style.buy : style.sell}
        />
      ) : (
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
  buy: { backgroundColor: t.increase },
  sell: { backgroundColor: t.decrease },
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 8 },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
