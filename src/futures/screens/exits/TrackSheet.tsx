/*
 * Shows the sheet in which the user sets, changes or removes the trailing stop of a futures
 * position. `openTrackSheet` passes on the position as it was at that moment, but the sheet looks
 * it up again by its id, so the fields work with the position as it is now held, and `GoneSheet`
 * replaces them when it no longer is. What the user types lives in the form state of
 * `TrackFields`. The same form feeds the check, the estimated closing price and the request, and
 * an accepted request closes the sheet.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { toast } from '@/component/toast/toast';
import { useBusy } from '@/component/change/busy';
import { CheckBox } from '@/component/choice/CheckBox';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { ParamsList } from '@/component/list/ParamsList';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import type { Numeric } from '@/network/number/SafeDecimal';
import { CalculateUtils } from '../../account/CalculateUtils';
import type { FuturesPosition } from '../../account/customAsset';
import { usePosition } from '../../account/futuresAccount';
import { useExitsOfPosition } from '../../exit/liveTriggers';
import { toTrackForm, type TrackForm } from '../../exit/trackForm';
import type { FutureTriggerOrder } from '../../exit/triggerOrder';
import { useCreatePositionTrack } from '../../exit/useCreatePositionTrack';
import { GoneSheet } from '../positions/GoneSheet';
import { readPosition } from '../positions/livePosition';
import { cancelExit } from './cancelExit';

interface Props {
  /**
   * For `TrackSheet`, the position at the time of opening, of which it uses the id alone; for
   * `TrackFields`, the one that is currently held.
   */
  position: FuturesPosition;
  onDone: () => void;
}

/**
 * Without a `track`, the position has no trailing stop yet: the form begins with the defaults of
 * `toTrackForm`, and the button for removal is left out.
 */
const TrackFields = ({ position, track, onDone }: Props & { track?: FutureTriggerOrder }) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const { position_id: id, position_side, avgPrice, maint_price } = position;
  const { precision, quoteDisplay } = useSymbolWithDefault(position.symbol);
  const { latestPrice, check, send } = useCreatePositionTrack(position, track);
  // Evaluated at the first render only, so a later update of the same `track` doesn't overwrite
  // what the user is typing.
  const [form, setForm] = useState(() => toTrackForm(track));
  const isBusy = useBusy(`futures/exit/${id}/track`);
  // Merges into the last state instead of the rendered `form`, so two changes before the next
  // render are both kept.
  const change = (part: Partial<TrackForm>) => setForm((last) => ({ ...last, ...part }));
  const isRate = form.callbackType === 'CALLBACK_RATE';
  // An empty field isn't reported as an error, or the sheet would open with one. The button for
  // saving therefore tests for the empty value separately.
  const error = form.callbackValue === '' ? undefined : check(form);
  // Only a missing value becomes "--"; a zero would be formatted as a price. That is why the
  // liquidation price is compared with 0 before it gets here.
  const price = (value?: Numeric) => (value === undefined ? '--' : $num(value, { precision }));
  // Calculated again at each render, so the displayed closing price follows the typed values
  // before anything is sent.
  const closePrice = CalculateUtils.getTrackClosePrice({ ...form, position_side, order: track, latestPrice });

  const submit = async () => {
    // The position can be closed while the sheet is open, so it is read once more before the
    // request. If it is gone, nothing is sent.
    if (!(await readPosition(id))) return toast($st('position_gone'));
    const end = await send(form);
    // After any other outcome the sheet stays open and keeps the typed values for another attempt.
    if (end.end !== 'accepted') return;
    if (end.reply) toast($st(end.reply));
    onDone();
  };

  return (
    <SheetFrame
      title={$st('track_title')}
      onClose={onDone}
      keyboardShouldPersistTaps="handled"
      actions={[
        ...(track ? [{ text: $st('track_remove'), onPress: () => void cancelExit(track, theme) }] : []),
        {
          text: $st('exits_set'),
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
              { title: $st('position_avg_price'), value: price(avgPrice) },
              { title: $st('exits_current'), value: price(latestPrice) },
              {
                title: $st('future_grid_liquidation_price'),
                value: Number(maint_price) > 0 ? price(maint_price) : '--',
              },
              { title: $st('track_close_price'), value: price(closePrice) },
            ]}
          />
        </View>
        <SliderTopBar
          items={[{ title: $st('track_by_range') }, { title: $st('track_by_rate') }]}
          index={isRate ? 1 : 0}
          onSelected={(index) =>
            change({ callbackType: index === 1 ? 'CALLBACK_RATE' : 'CALLBACK_RANGE', callbackValue: '' })
          }
        />
        <TradeInputV2
          label={$st('track_callback')}
          value={form.callbackValue}
          onTextChanged={(callbackValue) => change({ callbackValue })}
          precision={isRate ? 1 : precision}
          suffix={isRate ? '%' : quoteDisplay}
          isWrong={error !== undefined}
        />
        <CheckBox
          checked={form.toggleActivation === true}
          onPress={(toggleActivation) => change({ toggleActivation })}
          label={$st('track_active_price')}
        />
        {form.toggleActivation && (
          <TradeInputV2
            label={$st('track_active_price_label')}
            value={form.activationPrice ?? ''}
            onTextChanged={(activationPrice) => change({ activationPrice })}
            precision={precision}
            suffix={quoteDisplay}
          />
        )}
        {error && <Text style={style.error}>{$st(`track_${error}`)}</Text>}
        <Text style={style.note}>{$st('track_note')}</Text>
      </View>
    </SheetFrame>
  );
};

const TrackSheet = ({ position, onDone }: Props) => {
  const held = usePosition(position.position_id);
  const { track } = useExitsOfPosition(position.position_id);
  // Another stop begins with a form of its own.
  return held ? (
    <TrackFields key={track?.trigger_id} position={held} track={track} onDone={onDone} />
  ) : (
    <GoneSheet onDone={onDone} />
  );
};

export const openTrackSheet = (position: FuturesPosition) => {
  // `onDone` can refer to `close` before it has a value, because it runs only after `openSheet`
  // has returned.
  const close = openSheet(<TrackSheet position={position} onDone={() => close()} />, [560]);
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  error: { fontSize: 12, lineHeight: 16, color: t.error },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
