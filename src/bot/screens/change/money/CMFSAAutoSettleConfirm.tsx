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
  // Not the current state: it changes before the response arrives, and the text would change with it.
  const wasOn = isAutoSettled(order.recordWhenOpened ?? order);
  // Funding fees are paid in the base coin. They stay in it, unless the daily sale converts them to the quote coin.
  const base = coinName(order.base);
  const changeText = wasOn
    ? st('arbitrage_settle_end', { coin: base })
    : st('arbitrage_settle_begin', { coin: coinName(order.quote) });
  const confirm = async () => {
    const { status } = await changeFSAAutoSettleFlag(order, !wasOn);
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
      {`${changeText}\n\n${st('cm_fsa_auto_settle_choice_des', { coin: base })}`}
    </SheetFrame>
  );
}
