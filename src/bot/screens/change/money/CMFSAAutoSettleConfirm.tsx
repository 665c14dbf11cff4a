import { useStr } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import { changeFSAAutoSettleFlag, isAutoSettled } from '@/bot/change/money/autoSettlement';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { useBusy } from '@/change/busy';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { coinName } from '@/market/pair/coinName';

/** Asks for confirmation before the daily sale of funding fees is turned on or off. */
export default function CMFSAAutoSettleConfirm({ order, onDone }: BotFormProps) {
  const st = useStr();
  const isBusy = useBusy(botLockKey(order));
  // Funding fees are paid in the base coin. They stay in it, unless the daily sale converts them to the quote coin.
  const { base, quote } = order;
  // The latest record already has the new state before the response arrives.
  const isOn = isAutoSettled(order.opened ?? order);
  const confirm = async () => {
    const { status } = await changeFSAAutoSettleFlag(order, !isOn);
    if (status !== 'rejected') onDone();
  };
  return (
    <SheetFrame
      title={st('grid_pro_confirm')}
      actions={[
        { text: st('button_cancel'), onPress: onDone },
        { text: st('button_confirm'), onPress: () => void confirm(), loading: isBusy },
      ]}
    >
      {`${st(isOn ? 'arbitrage_settle_end' : 'arbitrage_settle_begin', { coin: coinName(isOn ? base : quote) })}\n\n${st('cm_fsa_auto_settle_choice_des', { coin: coinName(base) })}`}
    </SheetFrame>
  );
}
