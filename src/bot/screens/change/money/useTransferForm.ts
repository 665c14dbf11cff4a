import { useStr } from '@/base/texts/translate';
import { useBotBalance } from '@/bot/orderSize/useBotBalance';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useChoice } from '@/component/form/FormScope';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Options {
  initialDirection?: 'in' | 'out';
  /** Coin that the user adds: the bot's quote coin by default. */
  coin?: string;
}

/** State of a form that moves money between the account and a running bot. */
export const useTransferForm = (
  { base, quote }: Pick<ExchangeOrder, 'base' | 'quote'>,
  { initialDirection = 'in', coin = quote }: Options = {},
) => {
  const st = useStr();
  const [tab, setTab] = useChoice('direction', initialDirection === 'in' ? 0 : 1);
  const direction: 'in' | 'out' = tab === 0 ? 'in' : 'out';
  const [amount, setAmount] = useChoice('amount', '');
  // `true` requests the balance: only signed-in users have bots.
  const balance = useBotBalance(true, base, coin);
  const isAdding = direction === 'in';
  const isTyped = new SafeDecimal(amount).greaterThan(0);
  return {
    direction,
    isAdding,
    amount,
    setAmount,
    isTyped,
    /** Returns the button label for a formatted amount, such as "Add 20 USDT". */
    actionWith: (amountText: string) =>
      isTyped
        ? st(isAdding ? 'margin_setting_add_button' : 'margin_setting_reduce_button', { amount: amountText })
        : st(isAdding ? 'margin_setting_add' : 'margin_setting_reduce'),
    /** Balance of `coin` that the user can add to the bot. Undefined while loading. */
    available: balance.isLoading ? undefined : new SafeDecimal(balance.quoteAvailable).toFixed(),
    /** Tabs to choose between adding and taking out. */
    tabs: {
      titles: [st('margin_setting_add'), st('margin_setting_reduce')],
      index: tab,
      onSelected: (index: number) => {
        setTab(index);
        setAmount('');
      },
    },
  };
};
