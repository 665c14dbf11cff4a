import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { SharePicker } from '@/component/choice/SharePicker';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isOrderGone } from '@/trade_api/submit/orderGone';
import { type ExitMode, TPSLUtils } from '../../exit/TPSLUtils';
import type { FutureTriggerOrder } from '../../exit/triggerOrder';
import type { usePositionTPSLParams } from '../../exit/useTPSLParams';
import { shareOf } from '../positions/ClosePartForm';
import { ExitFields, ExitHow } from './ExitFields';
import { ExitRow } from './ExitRow';
import { type ChosenExit, exitsInWork, setExits } from './setExits';

interface Props extends Pick<Parameters<typeof setExits>[0], 'guardedId' | 'most'> {
  symbol: ExchangeSymbol;
  /** How much can be closed, and the price at which it was opened, or will be. */
  quantity: string;
  openedAt: { title: string; price: Numeric };
  /** What is set already. */
  known: readonly FutureTriggerOrder[];
  tp: ReturnType<typeof usePositionTPSLParams>;
  sl: ReturnType<typeof usePositionTPSLParams>;
  /** Whether the position may be liquidated before the stop-loss that is typed can close it. */
  isNearLiquidation?: boolean;
  onDone: () => void;
}

/** Sets, changes and takes back what closes a position, or one that an order will open. */
export const ExitForm = (props: Props) => {
  const { guardedId, most, symbol, quantity: whole, openedAt, known, tp, sl, onDone } = props;
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const isBusy = useBusy(exitsInWork(guardedId));
  const [share, setShare] = useState(1);
  const [replaced, setReplaced] = useState<Partial<Record<ExitMode, FutureTriggerOrder>>>({});
  const forms = [tp, sl];

  /** Both sides close as much: all of the position, or so many coins. */
  const changeQuantity = (quantity?: string) => {
    for (const form of forms) {
      form.changeCloseMode(quantity === undefined ? 'CloseAll' : 'CloseAmount');
      form.changeCloseQty(quantity ?? '');
    }
  };
  const changeShare = (next: number) => {
    setShare(next);
    changeQuantity(next >= 1 ? undefined : shareOf(whole, next, symbol.amount));
  };
  const edit = (order: FutureTriggerOrder) => {
    const mode = TPSLUtils.getOrderTPSLMode(order);
    if (!mode) return;
    const form = mode === 'tp' ? tp : sl;
    form.changePrice(order.trigger_price ?? '');
    form.setPriceType(order.trigger_price_type);
    form.changeTriggerLimitPrice(order.type === 'LIMIT' ? (order.price ?? '') : '');
    setShare(
      order.amount === undefined
        ? 1
        : new SafeDecimal(order.amount).div(whole).abs().toDecimalPlaces(2).toNumber(),
    );
    changeQuantity(order.amount);
    setReplaced({ ...replaced, [mode]: order });
  };

  const exits = forms.flatMap(({ order, mode }): ChosenExit[] =>
    order ? [{ order, replaced: replaced[mode] }] : [],
  );
  const isWrong = forms.some(({ profitInfo }) => profitInfo.error !== undefined);
  const send = async () => {
    const { isNearLiquidation = false } = props;
    const end = await setExits({ guardedId, most, exits, isNearLiquidation, theme });
    // The user has been told: what is set next is another one.
    if (end.end === 'refused' && isOrderGone(end.error)) setReplaced({});
    if (end.end !== 'accepted') return;
    if (end.reply.length === exits.length) return onDone();
    // The next try must not set again what is set already.
    for (const form of forms.filter(({ mode }) => end.reply.includes(mode))) {
      form.changePrice('');
      form.changeTriggerLimitPrice('');
    }
    setReplaced({ ...replaced, ...Object.fromEntries(end.reply.map((mode) => [mode, undefined])) });
  };

  return (
    <SheetFrame
      title={$st('exits_title')}
      onClose={onDone}
      actions={[
        {
          text: $st('exits_set'),
          onPress: () => void send(),
          loading: isBusy,
          disabled: !exits.length || isWrong || !tp.isReady,
        },
      ]}
    >
      <View style={style.form}>
        {known.map((order) => (
          <ExitRow key={order.trigger_id} order={order} onEdit={() => edit(order)} />
        ))}
        <View>
          <ParamsList
            data={[
              {
                title: openedAt.title,
                value: $num(openedAt.price, { precision: symbol.precision }),
              },
              {
                title: $st('exits_current'),
                value:
                  tp.latestPrice === undefined ? '--' : $num(tp.latestPrice, { precision: symbol.precision }),
              },
            ]}
          />
        </View>
        <ExitFields params={tp} symbol={symbol}>
          <ExitHow params={tp} symbol={symbol} />
        </ExitFields>
        <ExitFields params={sl} symbol={symbol}>
          <ExitHow params={sl} symbol={symbol} />
        </ExitFields>
        <Text style={style.caption}>{$st('exits_share')}</Text>
        <SharePicker label={$st('exits_share')} share={share} onChange={changeShare} kind="tradeButton" />
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 16 },
  caption: { marginBottom: -8, fontSize: 12, lineHeight: 16, color: t.secondary },
}));
