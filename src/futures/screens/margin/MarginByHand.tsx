/*
 * Lets the user move margin between the balance and an isolated position. A caller gives the form
 * the current margin, a limit for each direction and a callback that works out the liquidation
 * price; the form turns the typed amount into a check, a preview and a call of `onMove`. For a
 * manual position, the limit for taking back follows from the open loss and the leverage. Its
 * transfer runs as a change under a key of the position, and the button shows the busy state of
 * that same key.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { of } from 'rxjs';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useTranslators } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from '../../account/customAsset';
import { customAssets } from '../../account/futuresAccount';
import { positionInWork } from '../../close/closePositions';
import { useLeverageTiers } from '../../pair/leverageTiers';
import { calcuLiquidationPrice } from '../../pair/liquidationPrice';
import { transferFuturesMargin } from '../../records/positionRecords';
import { openPositionSheet, type PositionFormProps } from '../pieces/positionSheet';

/** What can be taken back: all beyond the open loss and what the leverage asks for. */
export const spareMargin = (
  position: Pick<FuturesPosition, 'isolatedMargin' | 'unrealizedPnl' | 'positionValue' | 'leverage'>,
): SafeDecimal => {
  // A position worth 1000 at leverage 10 needs 100. With a margin of 150 and an open loss of 20,
  // 150 - 20 - 100 = 30 can be taken back.
  const { isolatedMargin, unrealizedPnl, positionValue, leverage } = position;
  // Without a position value or a usable leverage nothing is offered, which also keeps a zero out
  // of the division.
  if (!positionValue || !Number(leverage)) return new SafeDecimal(0);
  // The sign is dropped, so that a negative value can't lower what is needed.
  const needed = new SafeDecimal(positionValue).abs().div(leverage ?? 1);
  // Capped at 0: a loss counts in full, but an open gain doesn't raise what can be taken back.
  const loss = SafeDecimal.min(0, unrealizedPnl ?? 0);
  return SafeDecimal.max(0, new SafeDecimal(isolatedMargin).plus(loss).minus(needed));
};

/**
 * The amount is passed without a sign, as `direction` alone tells which way the money goes. `done`
 * is the text for a successful end.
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

/**
 * The form knows nothing of the kind of position: what depends on it comes in as amounts and
 * callbacks.
 */
interface MoveMarginProps {
  symbol: ExchangeSymbol;
  /** Money of the quote coin: the margin now, how much of it can be taken back, and what could be added. Nothing is not known yet. */
  margin: Numeric;
  spare?: Numeric;
  available?: Numeric;
  /** The pair by whose name and prices the user knows it, where that is another. */
  shown?: ExchangeSymbol;
  /** Where the position would be liquidated with another margin, as the user sees prices; 0 where it can't be, nothing while that isn't known. */
  liquidationAt: (margin: SafeDecimal) => SafeDecimal | undefined;
  /** What takes one change of the position at a time. */
  thing: string;
  /**
   * Resolves with how the change ended, which decides whether the sheet closes.
   */
  onMove: (amount: string, isAdding: boolean) => Promise<End>;
  onDone: () => void;
}

/** Moves margin to a position or back, whichever kind it is of. */
export const MoveMarginForm = (props: MoveMarginProps) => {
  const { symbol, shown = symbol, margin, spare, available, liquidationAt, thing, onMove, onDone } = props;
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { quote, quoteDisplay: coin } = symbol;
  const decimals = getFuturesCoinPrecision(quote);
  const isBusy = useBusy(thing);
  const [isAdding, setAdding] = useState(true);
  // The text as typed. Empty counts as 0 in the checks below.
  const [amount, setAmount] = useState('');
  const movable = isAdding ? available : spare;
  // Rounded down, so that the limit isn't above what can be moved: with 2 decimals, 12.349 becomes
  // 12.34.
  const most = new SafeDecimal(movable).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  const isTooMuch = most.lessThan(amount || 0);
  const isReady = !isTooMuch && Number(amount) > 0;
  const liquidationText = () => {
    // The preview is for the margin after the move: with 100 now, taking back 10 asks for the
    // price at 90.
    const price = isReady
      ? liquidationAt(new SafeDecimal(margin).plus(isAdding ? amount : `-${amount}`))
      : undefined;
    // Only catches a missing price. A price of 0 is an object and so passes, to be shown as safe
    // below.
    if (!price) return '--';
    return price.greaterThan(0)
      ? `${$num(price, { precision: shown.precision })} ${shown.quoteDisplay}`
      : $st('gf_safe_label');
  };
  const send = async () => {
    // After any other end the sheet stays open with the amount still in the field, so the user can
    // try again.
    const { end } = await onMove(amount, isAdding);
    if (end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={$st('margin_title', { pair: `${shown.baseDisplay}/${shown.quoteDisplay}` })}
      onClose={onDone}
      actions={[
        {
          text: $st(isAdding ? 'margin_add_button' : 'margin_remove_button', {
            amount: $num(amount || 0),
            coin,
          }),
          onPress: () => void send(),
          loading: isBusy,
          disabled: !isReady,
        },
      ]}
    >
      <View style={style.form}>
        <SliderTopBar
          items={[{ title: $st('margin_add') }, { title: $st('margin_remove') }]}
          index={isAdding ? 0 : 1}
          onSelected={(index) => {
            // The two directions have different limits, so an amount typed for one isn't kept for
            // the other.
            setAdding(index === 0);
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
              { title: $st('margin_now'), value: `${$num(margin, { precision: decimals })} ${coin}` },
              {
                title: $st('margin_most'),
                value: movable === undefined ? '--' : `${$num(most)} ${coin}`,
              },
              { title: $st('margin_liquidation'), value: liquidationText() },
            ]}
          />
        </View>
        <Text style={style.note}>{$st(isAdding ? 'margin_add_note' : 'margin_remove_note')}</Text>
      </View>
    </SheetFrame>
  );
};

/**
 * Connects the form to a manual position: its figures come from the position, the balance from the
 * account and the tiers from the pair.
 */
const MarginForm = ({ position, onDone }: PositionFormProps) => {
  const st = useStr();
  const symbol = useSymbolWithDefault(position.symbol);
  const { position_id: id, isolatedMargin = 0, positionQuantity, avgPrice, position_side } = position;
  // Picks just the free balance of the quote coin, undefined if the account has no entry for it.
  const available = usePartOfUserValue(customAssets, (asset) => asset?.balanceMap[symbol.quote]?.available);
  // Until the tiers are there, `liquidationAt` returns nothing and the form shows "--".
  const tiers = useLeverageTiers(position.symbol).data;
  return (
    <MoveMarginForm
      symbol={symbol}
      margin={isolatedMargin}
      spare={spareMargin(position)}
      available={available}
      liquidationAt={(assets) =>
        tiers &&
        calcuLiquidationPrice({
          leverageConfigs: tiers.rows,
          position: positionQuantity,
          avgPrice: new SafeDecimal(avgPrice).abs(),
          side: position_side === 'LONG' ? 'long' : 'short',
          assets,
        })
      }
      thing={positionInWork(id)}
      onMove={(amount, isAdding) => moveMargin(id, symbol.quote, amount, isAdding, st('margin_done'))}
      onDone={onDone}
    />
  );
};

/** Puts more margin under an isolated position, or takes some back. */
export const openMarginSheet = (position: FuturesPosition) => openPositionSheet(position, MarginForm, 440);

const styles = createStyles((t) => ({
  form: { gap: 12 },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
