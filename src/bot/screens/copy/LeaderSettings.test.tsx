import { screen } from '@testing-library/react';
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { publishedBot } from '@/bot/published/publishedBot';
import { LeaderSettings } from './LeaderSettings';

exchangeForTests();

test('hides the trigger price of a waiting bot in the copy form, as copies start at once', async () => {
  const page = queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5', 'future_grid_v4'] });
  const ownBot = (await firstValueFrom(page)).orders.find(isAwaitingTrigger);
  if (!ownBot) throw new Error('No bot waits');
  await publishForTests(ownBot, { share: '10', isHidden: false });
  const bot = await firstValueFrom(from(publishedBot({ id: ownBot.id, type: ownBot.orderType }).queryFn()));
  if (!bot) throw new Error('It can’t be read');
  const Page = () => (
    <>
      <LeaderSettings bot={bot} />
      <LeaderSettings bot={bot} isCopying />
    </>
  );
  await openPageForTests({ Home: () => 'Home', Page }, 'Page');
  expect(await screen.findAllByText('Settings')).toHaveLength(2);
  expect(screen.getAllByText('Starts at')).toHaveLength(1);
});
