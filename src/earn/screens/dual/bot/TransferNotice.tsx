/*
 * Turns the `transfer_bill` of a bot into a line of text with a cancel button. The type of the
 * bill selects the texts, and the same amount fills the notice and the question. A confirmed
 * question loads the code that cancels the transfer, while the lock of the bot decides whether the
 * button is offered.
 */
import Clock from 'lucide-react-native/icons/clock';
import { useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { AlertOb } from '@/component/alert/AlertOb';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { toast } from '@/component/toast/toast';
import { botLockKey } from '@/earn/dual/bot/autoState';
import { DCTransferType, type DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { investedCoinOf } from '@/earn/dual/figures';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useHideBalance } from '@/earn/views/useHideBalance';

/** Texts of the notice, and of the question whether to cancel the transfer. */
const texts = {
  transfer_in: ['dual_bot_add', 'dual_auto_transfer_sheet_content_1'],
  transfer_out: ['dual_bot_take_out', 'dual_auto_transfer_sheet_content_2'],
} as const satisfies Record<keyof typeof DCTransferType, unknown>;

/** Notice of a pending transfer into or out of a bot, with a button to cancel it. */
export const TransferNotice = ({ bot }: { bot: DualAutoBotOrder }) => {
  const { st, amountText } = useDualTexts();
  const theme = useTheme();
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  // `useRoundRedemption` uses the same lock key, so the button also disappears while an early
  // redemption holds the lock. Like the other hooks, this has to run before the early return
  // below.
  const isBusy = useBusy(botLockKey(bot.hm_order_id));
  // Transfers use the coin of the bot's first investment.
  const { type, amount, coin = investedCoinOf(bot, bot.origin_dual_type).coin } = bot.transfer_bill ?? {};
  // Without a bill, `type` is undefined because of the `{}` above. "unknown" has no entry in
  // `texts`, so the lookup below would fail.
  if (!type || type === 'unknown') return null;
  const [title, confirmationText] = texts[type];
  const textValues = { amount: isHidden ? HIDDEN_TEXT : amountText(amount, coin) };
  const cancel = () =>
    AlertOb({
      title: st('dual_auto_transfer_sheet_title'),
      content: st(confirmationText, textValues),
      cancelText: st('dual_bot_transfer_keep'),
      okText: st('dual_bot_transfer_stop'),
    }).subscribe((isConfirmed) => {
      if (!isConfirmed) return;
      // The second callback handles a failed load of the module, not a failed cancellation.
      void import('@/earn/dual/bot/transferDualBot').then(
        ({ cancelDualTransfer }) => cancelDualTransfer(bot),
        () => toast(st('view_failed')),
      );
    });
  return (
    <HorizontalTips
      text={st('dual_bot_transfer_pending', { transfer: st(title), ...textValues })}
      icon={<Clock size={16} color={theme.secondary} />}
      buttonText={isBusy ? undefined : st('button_cancel')}
      onButtonPress={isBusy ? undefined : cancel}
    />
  );
};
