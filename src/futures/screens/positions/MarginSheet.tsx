/*
 * Lets the user add margin to an isolated position or take some back, in one form with two tabs.
 * The chosen tab decides the limit: the available balance of the quote coin when adding, the
 * result of `spareMargin` when removing. The amount is checked against that limit on each render,
 * and `moveMargin` then sends it under the position's own key, which also drives the loading state
 * of the button. The sheet closes only after an accepted transfer.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { of } from 'rxjs';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { change } from '@/component/change/change';
import { tellEnd } from '@/component/change/tellEnd';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from '../../account/customAsset';
import { customAssets } from '../../account/futuresAccount';
import { positionInWork } from '../../order/closePositions';
import { transferFuturesMargin } from '../../records/positionRecords';
import { openPositionSheet, type PositionFormProps } from './positionSheet';

/** What can be taken back: all beyond the open loss and what the leverage asks for. */
export const spareMargin = (
  position: Pick<FuturesPosition, 'isolatedMargin' | 'unrealizedPnl' | 'positionValue' | 'leverage'>,
): SafeDecimal => {
  // With a margin of 150, an open loss of 20, a value of 1000 and a leverage of 10, 100 is needed
  // and 150 - 20 - 100 = 30 can be taken back.
  const { isolatedMargin, unrealizedPnl, positionValue, leverage } = position;
  // Without a value or a usable leverage the needed margin is unknown, so nothing is offered. This
  // also keeps a leverage of 0 out of the division below.
  if (!positionValue || !Number(leverage)) return new SafeDecimal(0);
  const needed = new SafeDecimal(positionValue).abs().div(leverage ?? 1);
  // Only a loss counts. An open profit becomes 0 here, so it never raises what can be taken back,
  // and a missing figure counts as no loss.
  const loss = SafeDecimal.min(0, unrealizedPnl ?? 0);
  // A position whose margin is already below the need gives 0 instead of a negative limit.
  return SafeDecimal.max(0, new SafeDecimal(isolatedMargin).plus(loss).minus(needed));
};

/**
 * `id` names both the position in the request and the thing being changed. `coin` must be the
 * quote coin that the balance is looked up with, not its display name.
 */
const moveMargin = (id: string, coin: string, amount: string, isAdding: boolean, done: string) =>
  change({
    thing: positionInWork(id),
    what: 'margin',
    choice: { position_id: id, coin, amount, direction: isAdding ? 'in' : 'out' },
    steps: (request, { send }) =>
      send(
        (once) => transferFuturesMargin(request, once),
        // Nothing tells what became of one. The next try has the same id, which never moves money twice.
        () => of(undefined),
      ),
    tell: tellEnd(done),
  });

const MarginForm = ({ position, onDone }: PositionFormProps) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { quote, quoteDisplay: coin, baseDisplay } = useSymbolWithDefault(position.symbol);
  const decimals = getFuturesCoinPrecision(quote);
  // Must be the same key as `thing` in `moveMargin`, otherwise the button wouldn't show that a
  // transfer is running.
  const isBusy = useBusy(positionInWork(position.position_id));
  const available = usePartOfUserValue(customAssets, (asset) => asset?.balanceMap[quote]?.available);
  const [isAdding, setAdding] = useState(true);
  const [amount, setAmount] = useState('');
  // Rounded down, as the limit must not exceed what is there: with 2 decimals, 12.349 becomes
  // 12.34, while 12.35 could not be paid.
  const most = (isAdding ? new SafeDecimal(available) : spareMargin(position)).toDecimalPlaces(
    decimals,
    SafeDecimal.ROUND_DOWN,
  );
  // An empty field counts as 0 and isn't marked as wrong. The button stays disabled for it all the
  // same, as it requires an amount above 0.
  const isTooMuch = most.lessThan(amount || 0);
  const send = async () => {
    const { end } = await moveMargin(position.position_id, quote, amount, isAdding, $st('margin_done'));
    // After any other end the sheet stays open, so that the user can try again.
    if (end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={$st('margin_title', { pair: `${baseDisplay}/${coin}` })}
      onClose={onDone}
      actions={[
        {
          text: $st(isAdding ? 'margin_add_button' : 'margin_remove_button', {
            amount: amount ? $num(amount) : '',
            coin,
          }),
          onPress: () => void send(),
          loading: isBusy,
          disabled: isTooMuch || !(Number(amount) > 0),
        },
      ]}
    >
      <View style={style.form}>
        <SliderTopBar
          items={[{ title: $st('margin_add') }, { title: $st('margin_remove') }]}
          index={isAdding ? 0 : 1}
          onSelected={(index) => {
            setAdding(index === 0);
            // The two directions have different limits, so an amount typed for one isn't carried
            // over to the other.
            setAmount('');
          }}
        />
        <TradeInputV2
          label={$st('margin_amount')}
          value={amount}
          onTextChanged={setAmount}
          precision={decimals}
          suffix={coin}
          isWrong={isTooMuch}
        />
        <View>
          <ParamsList
            data={[
              {
                title: $st('margin_now'),
                value: `${$num(position.isolatedMargin ?? 0, { precision: decimals })} ${coin}`,
              },
              { title: $st('margin_most'), value: `${$num(most)} ${coin}` },
            ]}
          />
        </View>
        <Text style={style.note}>{$st(isAdding ? 'margin_add_note' : 'margin_remove_note')}</Text>
      </View>
    </SheetFrame>
  );
};

/** Puts more margin under an isolated position, or takes some back. */
export const openMarginSheet = (position: FuturesPosition) => openPositionSheet(position, MarginForm, 400);

const styles = createStyles((t) => ({
  form: { gap: 12 },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
