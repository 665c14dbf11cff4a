import { useId } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CheckBox } from '@/component/choice/CheckBox';
import { SharePicker } from '@/component/choice/SharePicker';
import { explainedBy } from '@/component/form/explainedBy';
import { TipButton } from '@/component/form/TipButton';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { ErrorText } from '@/component/text/ErrorText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { SlippageChoice } from './SlippageChoice';
import { SpotEstimate } from './SpotEstimate';
import { SpotOrderButton } from './SpotOrderButton';
import { useSpotForm, type Wanted } from './useSpotForm';

const sides = ['BUY', 'SELL'] as const;
const typeTexts = {
  LIMIT: 'sf_order_type_desc_limit',
  MARKET: 'sf_order_type_desc_market',
  ONE_CLICK: 'sf_order_type_desc_one_click',
  stop_limit_pro: 'futures_order_type_desc_triggers',
} as const;

interface Props {
  symbol: ExchangeSymbol;
  wanted?: Wanted;
}

/** The form of one pair: a new pair gets a new, empty one. */
export const SpotOrderForm = ({ symbol, wanted }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const kind = useAppPreferences('percentageRateSetting');
  const form = useSpotForm(symbol, wanted);
  const { side, modes, mode, isMarket, price, amount, unit, shortage, takeShare } = form;
  const outOfReach = form.isOutOfReach ? st('spot_order_stop_out_of_reach') : undefined;
  const [priceErrorId, amountErrorId] = [useId(), useId()];
  const types = [st('spot_order_limit'), st('word_market'), st('spot_order_stop')];
  const type = modes.indexOf(mode);
  return (
    <View style={style.form}>
      <SliderTopBar
        items={[{ title: st('spot_order_buy') }, { title: st('spot_order_sell') }]}
        index={sides.indexOf(side)}
        onSelected={(index) => form.setSide(sides[index] ?? 'BUY')}
      />
      <View style={style.types}>
        <SliderTopBar
          style={style.type}
          items={types.map((title) => ({ title }))}
          index={type}
          onSelected={(index) => form.setMode(modes[index] ?? 'LIMIT')}
        />
        <TipButton about={types[type] ?? ''} tip={st(typeTexts[mode])} />
      </View>
      {mode === 'stop_limit_pro' && (
        <PriceInput
          symbol={symbol}
          label={st('word_trigger_price')}
          value={form.trigger}
          onTextChanged={form.setTrigger}
          besideBook="other"
        />
      )}
      {!isMarket && (
        <PriceInput
          symbol={symbol}
          label={st('word_price')}
          value={price}
          onTextChanged={form.setPrice}
          besideBook="first"
          {...explainedBy(priceErrorId, outOfReach)}
        />
      )}
      {outOfReach !== undefined && (
        <ErrorText id={priceErrorId} style={style.warning}>
          {outOfReach}
        </ErrorText>
      )}
      <TradeInputV2
        label={st('spot_order_amount')}
        value={amount}
        onTextChanged={form.setAmount}
        precision={unit.decimals}
        suffix={unit.coin}
        counts={unit.coin}
        isWrong={shortage !== undefined}
        {...explainedBy(amountErrorId, shortage)}
      />
      {shortage !== undefined && (
        <ErrorText id={amountErrorId} style={style.warning}>
          {shortage}
        </ErrorText>
      )}
      <SharePicker
        label={st('word_available')}
        share={form.share}
        kind={kind}
        disabled={!form.canTrade}
        onChange={takeShare}
      />
      <SpotEstimate
        symbol={symbol}
        side={side}
        price={isMarket ? undefined : price}
        amount={amount}
        available={form.available}
        mustWait={mode === 'LIMIT' && form.isPostOnly}
      />
      {mode === 'ONE_CLICK' && (
        <SlippageChoice slippage={form.slippage} advised={form.advisedSlippage} onChange={form.setSlippage} />
      )}
      {mode === 'LIMIT' && (
        <View style={style.condition}>
          <CheckBox checked={form.isPostOnly} onPress={form.setPostOnly} label={st('spot_order_post_only')} />
          <TipButton about={st('spot_order_post_only')} tip={st('order_post_only_about')} />
        </View>
      )}
      <SpotOrderButton symbol={symbol} {...form} />
    </View>
  );
};

const styles = createStyles((t) => ({
  form: { flex: 1, gap: 12 },
  // The mark's circle ends where the fields do.
  types: { flexDirection: 'row', marginEnd: -5 },
  type: { flex: 1 },
  condition: { height: 20, flexDirection: 'row', alignItems: 'center' },
  warning: { ...font.label, color: t.colorWarning },
}));
