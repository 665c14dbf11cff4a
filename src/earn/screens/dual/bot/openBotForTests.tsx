import { screen, within } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { openPageForTests } from '@/account/views/openPageForTests';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { dualBots } from '@/earn/dual/dualForTests';
import { queries } from '@/network/query/queries';
import { DualBotDetail } from './DualBotDetail';

/** Time at which the current investment of the bot ends. */
export const endOf = ({ current_invest }: DualAutoBotOrder) => current_invest?.expire_time ?? 0;
/** The bot that buys and sells in turn, and copies no leader. */
export const isOwnCycle = (bot: DualAutoBotOrder) => bot.sub_order_type === 'adv_cycle_buy' && !bot.copy_from;
/** Opens the page of one of the demo user's bots. */
export const openBot = async (isWanted = isOwnCycle) => {
  const bot = (await queries.fetch(dualBots)).find(isWanted);
  if (!bot) throw new Error('There is no such bot');
  const Page = () => <DualBotDetail id={bot.hm_order_id} />;
  const user = await openPageForTests({ Home: () => 'Home', Bot: Page }, 'Bot');
  await screen.findByRole('tab', { name: 'Overview' });
  const choose = async (action: string) => {
    await user.click(screen.getByRole('button', { name: /^More, .+ bot$/ }));
    const sheet = await screen.findByRole('dialog');
    await user.click(await within(sheet).findByRole('button', { name: action }));
  };
  return { bot, user, choose, latest: () => firstValueFrom(DCAutoApi.order(bot.hm_order_id)) };
};
