/*
 * Lets the user change a trigger order in a sheet: trigger price, price type, order type, order
 * price and amount. `useEditTriggerOrder` owns the form, and the inputs only show its values and
 * pass partial changes to `change`. The hook also supplies the error that disables saving and
 * appears below the fields, and `submit`, whose result decides whether the sheet closes.
 */
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { ParamsList } from '@/component/list/ParamsList';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PriceInput, QuantityInput } from '@/market/views/pair/PairInputs';
import { triggerInWork } from '../../exit/triggerChanges';
import type { FutureTriggerOrder } from '../../exit/triggerOrder';
import { useEditTriggerOrder } from '../../exit/useEditTriggerOrder';
import { OrderTypeDropMenu, PriceTypeDropMenu } from '../exits/TriggerMenus';

interface Props {
  order: FutureTriggerOrder;
  /**
   * Closes the sheet, whether after saving or because the user dismisses it.
   */
  onDone: () => void;
}

const EditTriggerSheet = ({ order, onDone }: Props) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const symbolInfo = useSymbolWithDefault(order.symbol);
  const { form, change, currentPrice, error, submit } = useEditTriggerOrder({ order, symbolInfo });
  // Follows the work on this trigger order by its id, so the button shows progress for this order
  // and not for others.
  const isBusy = useBusy(triggerInWork(order.trigger_id));
  // Closes on `accepted`, on `unknown` and whenever `done` is set. With any other end the sheet
  // stays open, and the form keeps what was typed.
  const save = async () => {
    const end = await submit();
    // A refusal before anything was sent leaves the order as it was, and the user to try again.
    if (end.end === 'accepted' || end.end === 'unknown' || end.done) onDone();
  };
  return (
    <SheetFrame
      title={$st('orders_edit_title')}
      onClose={onDone}
      actions={[
        {
          text: $st('orders_save'),
          // Needs no checks of its own for the fields, since any `error` of the form disables the
          // button. For a market order, the price field below is empty and locked, but that only
          // affects the display: `form.price` isn't cleared here. The order type menu speaks of
          // 'limit' and 'market', which are translated to the form's 'LIMIT' and 'MARKET_QTY' and
          // back.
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
            <PriceTypeDropMenu type={form.priceType} onChangeType={(priceType) => change({ priceType })} />
          }
        />
        <PriceInput
          symbol={symbolInfo}
          label={$st('orders_price')}
          value={form.orderType === 'LIMIT' ? form.price : ''}
          onTextChanged={(price) => change({ price })}
          editable={form.orderType === 'LIMIT'}
          suffix={
            <OrderTypeDropMenu
              type={form.orderType === 'LIMIT' ? 'limit' : 'market'}
              onChangeType={(type) => change({ orderType: type === 'limit' ? 'LIMIT' : 'MARKET_QTY' })}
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
  // The arrow function delays the access to `close` until the sheet is dismissed or saved, when
  // `openSheet` has long returned it.
  const close = openSheet(<EditTriggerSheet order={order} onDone={() => close()} />, [440]);
};

/**
 * Can stand below the component that uses it, because that reads the constant only when it
 * renders, after the module has been evaluated.
 */
const styles = createStyles((t) => ({
  form: { gap: 12 },
  error: { fontSize: 12, lineHeight: 16, color: t.error },
}));
