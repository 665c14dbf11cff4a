/*
 * Lets a book-priced order chase the market, and shows how far it would go. `BBOAutoChaseSection`
 * reads its settings from `bboState` and writes changes back with `change`; the sheet edits a
 * draft of the distance and returns it only on confirmation. `Limits` is used in both places, with
 * the stored settings in the section and with the draft in the sheet. The prices it shows come
 * from `useChaseLimits`, which works them out anew from the live book.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckBox } from '@/component/choice/CheckBox';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { localNumber } from '@/network/number/localNumber';
import type { CustomOrderSide } from '../../../terms/orders';
import { type Chase, type ChaseDistanceType, chaseLimitsOf } from './chaseLimits';
import { type BBOState, useLiveBook } from './useBBOState';

interface ChasedPair {
  /** As it is shown: its prices and decimals are those that users see. */
  symbol: ExchangeSymbol;
  /** Without one the form has a button for each. */
  side?: CustomOrderSide;
}

/** How far the order would follow the book now: nothing while that stands still, and no chasing order goes out then. */
export const useChaseLimits = (symbol: ExchangeSymbol, chase: Chase, isActive = true) => {
  const book = useLiveBook(symbol, isActive);
  // The empty object leaves both limits `undefined`, which `Limits` shows as `--`. Code that sends
  // an order has to treat a missing limit as a reason not to chase.
  return book ? chaseLimitsOf(chase, book, symbol.precision) : {};
};

const Limits = ({ symbol, side, chase }: ChasedPair & { chase: Chase }) => {
  const st = useStr();
  const style = useStyle(styles);
  const locale = useLocale();
  // Both limits are read whatever the side; the side only decides which rows are drawn.
  const { highBuyPrice, lowSellPrice } = useChaseLimits(symbol, chase);
  const row = (name: string, price: string | undefined, color: object) => (
    <View style={style.row}>
      <Text style={style.text}>{name}</Text>
      <Text style={[style.price, color]}>{price === undefined ? '--' : localNumber(price, locale)}</Text>
    </View>
  );
  // The conditions exclude the opposite side instead of asking for their own, so that a missing
  // side shows both rows: `BUY` gives the highest price, `SELL` the lowest, `undefined` both.
  return (
    <View style={style.limits}>
      {side !== 'SELL' && row(st('bbo_chase_highest'), highBuyPrice, style.buy)}
      {side !== 'BUY' && row(st('bbo_chase_lowest'), lowSellPrice, style.sell)}
    </View>
  );
};

interface SheetProps extends ChasedPair {
  initial: Chase;
  /**
   * Gives back the two distance fields only, so confirming can't switch the chasing itself on or
   * off.
   */
  onConfirm: (distance: Pick<Chase, 'chaseDistanceType' | 'chaseDistanceValue'>) => void;
  onCancel: () => void;
}

const BBOChaseAdvancedSheet = ({ symbol, side, initial, onConfirm, onCancel }: SheetProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // `initial` only seeds the draft. Later changes to it don't reach an open sheet, and cancelling
  // leaves the stored settings as they were.
  const [chaseDistanceType, setType] = useState<ChaseDistanceType>(initial.chaseDistanceType);
  const [chaseDistanceValue, setValue] = useState(initial.chaseDistanceValue);
  // Laid over `initial` for `Limits` below, so the prices follow each keystroke before anything is
  // confirmed.
  const distance = { chaseDistanceType, chaseDistanceValue };
  return (
    <SheetFrame
      title={st('bbo_chase_distance')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('trade_enter'), onPress: () => onConfirm(distance) },
      ]}
    >
      <View style={style.fields}>
        <TradeInputV2
          label={st('bbo_chase_distance')}
          value={chaseDistanceValue}
          onTextChanged={setValue}
          precision={chaseDistanceType === 'USDT' ? symbol.precision : 2}
          suffix={
            <SimpleDropDownSelector
              label={st('bbo_chase_unit')}
              value={chaseDistanceType}
              options={[
                { value: 'USDT', label: symbol.quoteDisplay },
                { value: 'PERCENT', label: '%' },
              ]}
              onSelect={(type) => {
                setType(type);
                // The number means something else in the other unit: 50 as a price distance would
                // turn into 50 %. The allowed decimals change as well, from those of the symbol to
                // 2 for a percentage.
                setValue('');
              }}
            />
          }
        />
        <Limits symbol={symbol} side={side} chase={{ ...initial, ...distance }} />
        <Text style={style.text}>{st('bbo_chase_hint')}</Text>
      </View>
    </SheetFrame>
  );
};

/** Lets an order at a level of the book follow it, as far as the user allows. */
export const BBOAutoChaseSection = ({ symbol, side, bboState }: ChasedPair & { bboState: BBOState }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Takes the switch and the setter out, so that `chase` carries the remaining fields of the
  // state, among them the distance that `Limits` and the sheet need.
  const { isChasing, change, ...chase } = bboState;
  // `answer(distance)` gives a function, hence the second pair of brackets that runs it. The
  // confirmed distance then arrives at `change` as a partial update, and the other settings are
  // not part of it.
  const choose = () =>
    ask<Partial<Chase>>(inSheet([380]), ({ answer, leave }) => (
      <BBOChaseAdvancedSheet
        symbol={symbol}
        side={side}
        initial={chase}
        onCancel={leave}
        onConfirm={(distance) => answer(distance)()}
      />
    )).subscribe(change);
  return (
    <View>
      <View style={style.row}>
        <CheckBox
          label={st('bbo_chase')}
          checked={isChasing}
          onPress={(next) => change({ isChasing: next })}
        />
        <TouchableOpacity role="button" hitSlop={12} onPress={choose}>
          <Text style={style.link}>{st('bbo_chase_distance')}</Text>
        </TouchableOpacity>
      </View>
      {isChasing && <Limits symbol={symbol} side={side} chase={chase} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  limits: { marginTop: 8, padding: 8, gap: 4, borderRadius: 8, backgroundColor: t.fill },
  text: { flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
  price: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  buy: { color: t.increase },
  sell: { color: t.decrease },
  link: { fontSize: 12, lineHeight: 16, color: t.link },
}));
