/*
 * Sheet with a fixed title and message and a single OK button, which hands control back through
 * `onDone`; it keeps no state itself.
 */
import { useStr } from '@/base/texts/translate';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** Message after a failed subscription to a strategy. */
export default function StrategySubFailedSheet({ onDone }: { onDone: () => void }) {
  const st = useStr();
  return (
    <SheetFrame
      title={st('copy_trade_strategy_subscription_failed_title')}
      actions={[{ text: st('button_ok'), onPress: onDone }]}
    >
      {st('copy_trade_strategy_subscription_failed_des')}
    </SheetFrame>
  );
}
