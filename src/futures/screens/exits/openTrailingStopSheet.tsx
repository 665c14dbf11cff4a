import { useState } from 'react';
import { Text, View } from 'react-native';
import { firstValueFrom } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { requireLivePrice } from '@/change/requireLivePrice';
import { AlertOb } from '@/component/alert/AlertOb';
import { CheckBox } from '@/component/choice/CheckBox';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { ErrorText } from '@/component/text/ErrorText';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { isStopPastLiquidation } from '@/futures/exits/liquidationChecks';
import {
  closePriceOfStop,
  toTrailingStopInput,
  type TrailingStopInput,
  trailingStopRequestOf,
} from '@/futures/exits/trailingStopInput';
import { useCreatePositionTrack } from '@/futures/exits/useCreatePositionTrack';
import { isPriceStillAcceptable } from '@/futures/open/sharedPrices';
import { refreshTriggers, useExitsOfPosition } from '@/futures/orders/liveTriggers';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPrice } from '@/futures/pair/queryPrice';
import { openPositionSheet, type PositionFormProps } from '@/futures/screens/positions/positionSheet';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { PriceInput } from '@/market/views/pair/pairInputs';
import type { Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { cancelExit } from './cancelExit';
import { setTrailingStop, trailingStopLockKey } from './setTrailingStop';
import { UnknownPosition } from './UnknownPosition';

interface Props extends PositionFormProps {
  /** The existing trailing stop. */
  trailingStop?: FutureTriggerOrder;
}

type Weakening = 'interrupted' | 'worsePrice';

/** Whether a stop would close at a worse price than another one. */
const isWorseStop = (price: SafeDecimal, other: SafeDecimal, isLong: boolean): boolean =>
  isLong ? price.lessThan(other) : price.greaterThan(other);

/**
 * Form for a trailing stop: it follows the price as long as the position gains, and closes it when the price has moved back by the
 * entered distance.
 */
const TrailingStopFields = ({ position, trailingStop, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { position_id: id, position_side, avgPrice, maint_price } = position;
  const isLong = position_side === 'LONG';
  const symbol = useSymbolWithDefault(position.symbol);
  const { precision, quoteDisplay } = symbol;
  const { latestPrice, check, send } = useCreatePositionTrack(position, trailingStop);
  const [form, setForm] = useState(() => toTrailingStopInput(trailingStop));
  const isBusy = useBusy(trailingStopLockKey(id));
  const edit = (part: Partial<TrailingStopInput>) => setForm((last) => ({ ...last, ...part }));
  /** Whether the distance to the best price is a percentage. Otherwise it is an amount in the quote coin. */
  const isRate = form.callbackType === 'CALLBACK_RATE';
  const error = form.callbackValue === '' ? undefined : check(form);
  const price = (value?: Numeric) => (value === undefined ? '--' : num(value, priceFormat(symbol)));
  /** The existing stop as form values. */
  const existingInput = toTrailingStopInput(trailingStop);
  const serializeRequest = (input: TrailingStopInput) =>
    JSON.stringify(trailingStopRequestOf(input, position));
  const isUnchanged =
    trailingStop !== undefined && serializeRequest(form) === serializeRequest(existingInput);
  const existingClosePrice = trailingStop && closePriceOfStop(trailingStop, position, latestPrice);
  // The server discards the best price with the existing stop: a new stop starts at the latest price.
  const closePrice = isUnchanged
    ? existingClosePrice
    : CalculateUtils.getTrackClosePrice({ ...form, position_side, latestPrice });
  /** How the new stop would protect the position less than the existing one. The user has to confirm that. */
  const getWeakening = (): Weakening | undefined => {
    const isExistingActive = trailingStop !== undefined && !existingInput.toggleActivation;
    if (!isExistingActive) return undefined;
    // The new stop would first wait for its activation price. Until then, nothing would follow the price.
    if (form.toggleActivation) return 'interrupted';
    if (!closePrice || !existingClosePrice) return undefined;
    return isWorseStop(closePrice, existingClosePrice, isLong) ? 'worsePrice' : undefined;
  };

  /** The position would be liquidated before the stop closes it. */
  const isPastLiquidation =
    closePrice !== undefined &&
    isStopPastLiquidation(
      { mode: 'sl', by: 'price', value: closePrice.toFixed() },
      { liquidation: maint_price, isLong, prices: { LASTPRICE: latestPrice } },
    );

  const confirmWeakerStop = (weakening: Weakening) =>
    firstValueFrom(
      AlertOb({
        ...(weakening === 'interrupted'
          ? {
              title: st('track_waits_title'),
              content: st('track_waits_text', { start: price(form.activationPrice) }),
            }
          : {
              title: st('track_looser_title'),
              content: st('track_looser_text', { last: price(existingClosePrice), next: price(closePrice) }),
            }),
        cancelText: st('track_looser_keep'),
        okText: st('track_looser_yes'),
      }),
      { defaultValue: false },
    );

  /**
   * For a stop that closes at a worse price. Its closing price depends on the market price, so this throws if that has become worse
   * than the one displayed at the press, on which the confirmation was based.
   */
  const checkPrice = async () => {
    const currentPrice = await firstValueFrom(requireLivePrice(queryPrice(symbol)));
    if (!isPriceStillAcceptable(isLong ? 'SELL' : 'BUY', currentPrice, latestPrice))
      throw new OutdatedError();
  };
  const submit = async () => {
    const weakening = getWeakening();
    if (weakening && !(await confirmWeakerStop(weakening))) return;
    const isSet = await setTrailingStop(id, form, send, weakening === 'worsePrice' ? checkPrice : undefined);
    if (isSet) onDone();
  };

  const liquidationText = () => {
    if (!maint_price) return '--';
    // 0 or below: the position can't be liquidated.
    return Number(maint_price) <= 0 ? st('gf_safe_label') : price(maint_price);
  };

  return (
    <SheetFrame
      title={st('track_title')}
      onClose={onDone}
      actions={[
        ...(trailingStop ? [{ text: st('track_remove'), onPress: () => void cancelExit(trailingStop) }] : []),
        {
          text: st('exits_set'),
          onPress: () => void submit(),
          loading: isBusy,
          disabled: form.callbackValue === '' || error !== undefined,
        },
      ]}
    >
      <View style={style.form}>
        <View>
          <ParamsList
            data={[
              { title: st('position_avg_price'), value: price(avgPrice) },
              { title: st('exits_current'), value: price(latestPrice) },
              {
                title: st('future_grid_liquidation_price'),
                value: liquidationText(),
              },
              {
                title: st('track_close_price'),
                value: isPastLiquidation
                  ? `${price(closePrice)} · ${st('one_click_late_stop')}`
                  : price(closePrice),
              },
            ]}
          />
        </View>
        <SliderTopBar
          items={[{ title: st('track_by_range') }, { title: st('track_by_rate') }]}
          index={isRate ? 1 : 0}
          onSelected={(index) =>
            edit({ callbackType: index === 1 ? 'CALLBACK_RATE' : 'CALLBACK_RANGE', callbackValue: '' })
          }
        />
        <TradeInputV2
          label={st('track_callback')}
          value={form.callbackValue}
          onTextChanged={(callbackValue) => edit({ callbackValue })}
          precision={isRate ? 1 : precision}
          suffix={isRate ? '%' : quoteDisplay}
          isError={error !== undefined}
        />
        <CheckBox
          checked={form.toggleActivation === true}
          onPress={(toggleActivation) => edit({ toggleActivation })}
          label={st('track_active_price')}
        />
        {form.toggleActivation && (
          <PriceInput
            symbol={symbol}
            label={st('track_active_price_label')}
            value={form.activationPrice ?? ''}
            onTextChanged={(activationPrice) => edit({ activationPrice })}
          />
        )}
        {error && <ErrorText style={style.error}>{st(`track_${error}`)}</ErrorText>}
        <Text style={style.note}>{st('track_note')}</Text>
      </View>
    </SheetFrame>
  );
};

const TrailingStopSheet = (props: PositionFormProps) => {
  const st = useStr();
  const { isKnown, trailingStop } = useExitsOfPosition(props.position.position_id);
  if (!isKnown)
    return (
      <SheetFrame title={st('track_title')} onClose={props.onDone}>
        <ListLoadingOrError onRetry={refreshTriggers} />
      </SheetFrame>
    );
  if (props.position.position_side === 'unknown')
    return <UnknownPosition title={st('track_title')} onRetry={refreshAccountDetail} onDone={props.onDone} />;
  // The key resets the form for another stop.
  return <TrailingStopFields key={trailingStop?.trigger_id} {...props} trailingStop={trailingStop} />;
};

export const openTrailingStopSheet = (position: FuturesPosition) =>
  openPositionSheet(position, TrailingStopSheet);

const styles = createStyles((t) => ({
  form: { gap: 12 },
  error: { ...font.label, color: t.error },
  note: { ...font.label, color: t.secondary },
}));
