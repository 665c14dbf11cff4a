import { useId } from 'react';
import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { describedByError } from '@/component/form/describedByError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { TipButton } from '@/component/form/TipButton';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { ErrorText } from '@/component/text/ErrorText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { useAppPreferences } from '@/order/choices/appPreferences';
import type { CustomOrderSide } from '@/order/terms';
import { PostOnlyCheckBox } from '@/order/views/PostOnlyCheckBox';
import { useSpotSlippageLogic } from '@/spot/oneClick/spotSlippage';
import { SlippageChoice } from './SlippageChoice';
import { SpotEstimate } from './SpotEstimate';
import { SpotOrderButton } from './SpotOrderButton';
import { useSpotEntry } from './useSpotEntry';
import { useSpotFunds } from './useSpotFunds';
import { useSpotSubmit } from './useSpotSubmit';

const sides = ['BUY', 'SELL'] as const;
/** Explanations of the order types, by `mode`. */
const explanations = {
  LIMIT: 'sf_order_type_desc_limit',
  MARKET: 'sf_order_type_desc_market',
  ONE_CLICK: 'sf_order_type_desc_one_click',
  stop_limit_pro: 'futures_order_type_desc_triggers',
} as const;

interface Props {
  symbol: ExchangeSymbol;
  /** Side that a link or another page has requested. */
  requestedSide?: CustomOrderSide;
}

/** Order form of a pair. Give it the pair as `key`, so that another pair starts without amounts and prices. */
export const SpotOrderForm = ({ symbol, requestedSide }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  // Whether fractions of the balance are chosen with a slider or buttons.
  const pickerKind = useAppPreferences('percentageRateSetting');
  const isSignedIn = useIsLogin();
  const entry = useSpotEntry(symbol, requestedSide);
  const { side, modes, mode, isMarket, price, amount, unit, isPostOnly } = entry;
  const funds = useSpotFunds(symbol, entry);
  const { available, shortage } = funds;
  const slippageLimit = useSpotSlippageLogic(symbol, side, isSignedIn);
  const submit = useSpotSubmit(symbol, { entry, funds, slippageLimit });
  const priceWarning = entry.isOutOfReach ? st('spot_order_stop_out_of_reach') : undefined;
  /** Order type for estimating the fee. */
  const estimatedType = () => {
    // Whether a stop-limit order waits after its trigger is unknown, so it counts as a market order.
    if (mode !== 'LIMIT') return 'MARKET';
    return isPostOnly ? 'POST' : 'LIMIT';
  };
  const [priceErrorId, amountErrorId] = [useId(), useId()];
  // In the order of `modes`. The second one is "MARKET" or "ONE_CLICK", depending on the pair: `isMarket` is true for both.
  const modeTitles = [st('spot_order_limit'), st('word_market'), st('spot_order_stop')];
  const modeIndex = modes.indexOf(mode);
  return (
    <View style={style.form}>
      <SliderTopBar
        items={[{ title: st('spot_order_buy') }, { title: st('spot_order_sell') }]}
        index={sides.indexOf(side)}
        onSelected={(index) => entry.setSide(sides[index] ?? 'BUY')}
      />
      <View style={style.modes}>
        <SliderTopBar
          style={style.modeBar}
          items={modeTitles.map((title) => ({ title }))}
          index={modeIndex}
          onSelected={(index) => entry.setMode(modes[index] ?? 'LIMIT')}
        />
        <TipButton about={modeTitles[modeIndex] ?? ''} tip={st(explanations[mode])} />
      </View>
      {mode === 'stop_limit_pro' && (
        <PriceInput
          symbol={symbol}
          label={st('word_trigger_price')}
          value={entry.trigger}
          onTextChanged={entry.setTrigger}
          // Takes prices that are tapped in the order book, but only while it has the focus.
          takesTappedPrices="ifFocused"
        />
      )}
      {!isMarket && (
        <PriceInput
          symbol={symbol}
          label={st('word_price')}
          value={price}
          onTextChanged={entry.setPrice}
          // Takes prices that are tapped in the order book, unless another field has the focus.
          takesTappedPrices="unlessTyping"
          {...describedByError(priceErrorId, priceWarning)}
        />
      )}
      {priceWarning !== undefined && (
        <ErrorText id={priceErrorId} style={style.warning}>
          {priceWarning}
        </ErrorText>
      )}
      <TradeInputV2
        label={st('spot_order_amount')}
        value={amount}
        onTextChanged={entry.setAmount}
        precision={unit.decimals}
        suffix={unit.coin}
        unitName={unit.coin}
        isError={shortage !== undefined}
        {...describedByError(amountErrorId, shortage)}
      />
      {shortage !== undefined && (
        <ErrorText id={amountErrorId} style={style.warning}>
          {shortage}
        </ErrorText>
      )}
      <FractionPicker
        label={st('word_available')}
        share={funds.share}
        kind={pickerKind}
        disabled={!funds.canTrade}
        onChange={funds.takeShare}
      />
      <SpotEstimate
        symbol={symbol}
        side={side}
        price={isMarket ? undefined : price}
        amount={amount}
        available={available}
        orderType={estimatedType()}
      />
      {mode === 'ONE_CLICK' && (
        <SlippageChoice
          slippage={slippageLimit.slippage}
          recommended={slippageLimit.aiSlippage}
          onChange={slippageLimit.setSlippage}
        />
      )}
      {mode === 'LIMIT' && <PostOnlyCheckBox checked={isPostOnly} onChange={entry.setPostOnly} />}
      <SpotOrderButton symbol={symbol} side={side} needsMoney={funds.needsMoney} submit={submit} />
    </View>
  );
};

const styles = createStyles((t) => ({
  form: { flex: 1, gap: 12 },
  // The touch area of the question mark is larger than its circle, which is aligned with the fields.
  modes: { flexDirection: 'row', marginEnd: -5 },
  modeBar: { flex: 1 },
  warning: { ...font.label, color: t.colorWarning },
}));
