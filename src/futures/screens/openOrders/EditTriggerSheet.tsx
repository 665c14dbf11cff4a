import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { ParamsList } from '@/component/list/ParamsList';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PriceInput, QuantityInput } from '@/market/views/pair/PairInputs';
import { triggerInWork } from '../../exit/triggerChanges';
import type { FutureTriggerOrder } from '../../exit/triggerOrder';
import { useEditTriggerOrder } from '../../exit/useEditTriggerOrder';

interface Props {
  order: FutureTriggerOrder;
  onDone: () => void;
}

const EditTriggerSheet = ({ order, onDone }: Props) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const symbolInfo = useSymbolWithDefault(order.symbol);
  const { form, change, currentPrice, error, submit } = useEditTriggerOrder({ order, symbolInfo });
  const isBusy = useBusy(triggerInWork(order.trigger_id));
  const save = async () => {
    const { end } = await submit();
    if (end !== 'stopped') onDone();
  };
  return (
    <SheetFrame
      title={$st('orders_edit_title')}
      onClose={onDone}
      actions={[
        {
          text: $st('orders_save'),
          onPress: () => void save(),
          loading: isBusy,
          disabled: error !== undefined,
        },
      ]}
    >
      <View style={style.form}>
        <View>
          <ParamsList
            data={[
              {
                title: $st('exits_current'),
                value:
                  currentPrice === undefined ? '--' : $num(currentPrice, { precision: symbolInfo.precision }),
              },
            ]}
          />
        </View>
        <PriceInput
          symbol={symbolInfo}
          label={$st('exits_trigger_price')}
          value={form.triggerPrice}
          onTextChanged={(triggerPrice) => change({ triggerPrice })}
          suffix={
            <SimpleDropDownSelector
              label={$st('orders_trigger')}
              options={[
                { value: 'LASTPRICE', label: $st('tp_sl_latest') },
                { value: 'MARKPRICE', label: $st('tp_sl_mark') },
              ]}
              value={form.priceType}
              onSelect={(priceType) => change({ priceType })}
              style={style.choice}
            />
          }
        />
        <PriceInput
          symbol={symbolInfo}
          label={$st('orders_price')}
          value={form.orderType === 'LIMIT' ? form.price : ''}
          onTextChanged={(price) => change({ price })}
          editable={form.orderType === 'LIMIT'}
          suffix={
            <SimpleDropDownSelector
              label={$st('futures_form_type')}
              options={[
                { value: 'LIMIT', label: $st('futures_type_limit') },
                { value: 'MARKET_QTY', label: $st('futures_type_market') },
              ]}
              value={form.orderType}
              onSelect={(orderType) => change({ orderType })}
              style={style.choice}
            />
          }
        />
        <QuantityInput
          symbol={symbolInfo}
          label={$st('orders_amount')}
          value={form.amount}
          onTextChanged={(amount) => change({ amount })}
        />
        {error && <Text style={style.error}>{error.message}</Text>}
      </View>
    </SheetFrame>
  );
};

export const openEditTriggerSheet = (order: FutureTriggerOrder) => {
  const close = openSheet(<EditTriggerSheet order={order} onDone={() => close()} />, [440]);
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  // As wide as its text.
  choice: { flexBasis: 'auto' },
  error: { fontSize: 12, lineHeight: 16, color: t.error },
}));
