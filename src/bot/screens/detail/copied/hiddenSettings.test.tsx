import { render, screen } from '@testing-library/react';
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { readBot } from '@/bot/change/readBot';
import { copyLimits } from '@/bot/copy/copyLimits';
import { copyOrders } from '@/bot/copy/copyRequest';
import { sendCopies } from '@/bot/copy/sendCopies';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { publishedBot } from '@/bot/published/publishedBot';
import { BotCard } from '@/bot/screens/card/BotCard';
import { OpenOrdersTab } from '@/bot/screens/detail/openOrders/OpenOrdersTab';
import { ParametersTab } from '@/bot/screens/detail/parameters/ParametersTab';
import { AboutBot } from '@/bot/screens/detail/report/AboutBot';
import { isolatedName } from '@/community/people/isolatedName';

exchangeForTests();

test.each(['grid_v5', 'martingale', 'smart_rebalance'])(
  'a copy of a %s hides what its leader hides, and shows everything its user needs',
  async (type) => {
    const runningBots = queryAllBotOrdersV5({ status: 'running', orderTypes: [type] });
    // `leader` is the bot that is copied, `bot.leader` below the name of its owner.
    const [leader] = (await firstValueFrom(runningBots)).orders;
    if (!leader) throw new Error(`No ${type} runs`);
    expect(await publishForTests(leader, { share: '10', isHidden: true })).toMatchObject({
      status: 'accepted',
    });
    const bot = await firstValueFrom(from(publishedBot({ id: leader.id, type }).queryFn()));
    if (!bot) throw new Error('Nobody can copy it');
    // The form for copies needs the minimum, even if the settings are hidden.
    expect(Number((await firstValueFrom(from(copyLimits(bot).queryFn()))).minAmount)).toBeGreaterThan(0);
    const choice = { amount: '500', isCompounding: false, takeProfit: '', stopLoss: '' };
    // The last argument is the id of the request.
    const { result } = await firstValueFrom(sendCopies(copyOrders(bot, choice), `copy ${type}`));
    const copy = await firstValueFrom(readBot({ id: result.orderId ?? '', orderType: leader.orderType }));
    if (!copy) throw new Error('There is no copy');
    const { container } = render(
      <>
        <BotCard id={copy.id} />
        <AboutBot bot={copy} />
        <ParametersTab bot={copy} isVisible />
        <OpenOrdersTab bot={copy} isVisible />
      </>,
    );
    // The leader's profit share.
    await screen.findByText('10%');
    // Name and leader of the followed bot, in "Details". The card only names the leader, followed by the running time.
    await screen.findByText(`${isolatedName(bot.name)} by ${bot.leader}`);
    expect(container.textContent).toContain(`by ${bot.leader} ·`);
    // "No end" would mean that the hidden range has no upper limit.
    expect(container.textContent).not.toMatch(/NaN|undefined|No end/);
  },
);
