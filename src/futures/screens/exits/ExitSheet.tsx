import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { SharePicker } from '@/component/choice/SharePicker';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import type { FuturesPosition } from '../../account/customAsset';
import { useExitsOfPosition } from '../../exit/liveTriggers';
import { type ExitMode, TPSLUtils } from '../../exit/TPSLUtils';
import { useFuturesTPSLConfig } from '../../exit/tpslConfig';
import type { FutureTriggerOrder } from '../../exit/triggerOrder';
import { usePositionTPSLParams } from '../../exit/useTPSLParams';
import { shareOf } from '../positions/ClosePartForm';
import { openPositionSheet, type PositionFormProps } from '../positions/positionSheet';
import { ExitFields, ExitHow } from './ExitFields';
import { ExitRow } from './ExitRow';
import { type ChosenExit, exitsInWork, setExits } from './setExits';

/** Whether the position may be liquidated before a stop-loss at this price can close it. */
const isNearLiquidation = ({ maint_price }: FuturesPosition, price?: string, limit?: string) => {
  const liquidation = new SafeDecimal(maint_price);
  if (!price || !limit || !liquidation.greaterThan(0)) return false;
  return new SafeDecimal(price).minus(liquidation).abs().lessThan(liquidation.times(limit));
};

const ExitForm = ({ position, onDone }: PositionFormProps) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const { position_id: id, positionQuantity } = position;
  const symbol = useSymbolWithDefault(position.symbol);
  const { tpOrders, slOrders } = useExitsOfPosition(id);
  const limits = useFuturesTPSLConfig(position.symbol);
  const isBusy = useBusy(exitsInWork(id));
  const [share, setShare] = useState(1);
  const [replaced, setReplaced] = useState<Partial<Record<ExitMode, FutureTriggerOrder>>>({});
  const tp = usePositionTPSLParams({
    mode: 'tp',
    position,
    triggerPriceType: useAppPreferences('tpPriceType'),
  });
  const sl = usePositionTPSLParams({
    mode: 'sl',
    position,
    triggerPriceType: useAppPreferences('slPriceType'),
  });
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
    changeQuantity(next >= 1 ? undefined : shareOf(positionQuantity, next, symbol.amount));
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
        : new SafeDecimal(order.amount).div(positionQuantity).abs().toDecimalPlaces(2).toNumber(),
    );
    changeQuantity(order.amount);
    setReplaced({ ...replaced, [mode]: order });
  };

  const exits = forms.flatMap(({ order, mode }): ChosenExit[] =>
    order ? [{ order, replaced: replaced[mode] }] : [],
  );
  const isWrong = forms.some(({ profitInfo }) => profitInfo.error !== undefined);
  const send = async () => {
    const isNear = isNearLiquidation(position, sl.order?.triggerPrice, limits?.warningOffsetLimit);
    const end = await setExits({ positionId: id, exits, isNearLiquidation: isNear, theme });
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
        {[...tpOrders, ...slOrders].map((order) => (
          <ExitRow key={order.trigger_id} order={order} onEdit={() => edit(order)} />
        ))}
        <View>
          <ParamsList
            data={[
              {
                title: $st('position_avg_price'),
                value: $num(position.avgPrice, { precision: symbol.precision }),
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

export const openExitSheet = (position: FuturesPosition) => openPositionSheet(position, ExitForm, '90%');

const styles = createStyles((t) => ({
  form: { gap: 16 },
  caption: { marginBottom: -8, fontSize: 12, lineHeight: 16, color: t.secondary },
}));
