import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { latestOf } from '@/bot/change/changesForTests';
import { configureMartingaleStopPriceRange } from '@/bot/change/portfolioSettings';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { createOrder } from '@/bot/create/createOrder';
import { movePrice, noProblem, priceAt, simulate, spotGrid } from '@/bot/screens/change/botsForTests';

test('a martingale does not buy below the lower price limit of a coin', async () => {
  // Buys more each time the price has fallen by 1%.
  const ladder = {
    price_scale_type: 'percentage',
    price_scale_param: '0.01',
    take_profit_ratio: '0.9',
    safety_orders: 1,
    volume_scale: '1',
  };
  const gridProParam = {
    type: ExchangeOrderType.martingale,
    quote: 'USDT',
    total_invest: '500',
    coins: ['BTC', 'ETH'].map((base) => ({ base, ...ladder })),
  };
  const [limitedBot, unlimitedBot] = await Promise.all(
    [0, 1].map(async () => {
      const { orderId: id = '' } = await firstValueFrom(createOrder({ gridProParam }));
      return { id, orderType: ExchangeOrderType.martingale };
    }),
  );
  if (!limitedBot || !unlimitedBot) throw new Error('The bots were not created');
  const lowest = priceAt(0.995);
  await firstValueFrom(
    configureMartingaleStopPriceRange(limitedBot.id, 'BTC', {
      stop_scaling_price: '',
      stop_scaling_price_bottom: lowest,
    }),
  );
  const coinsOf = async (bot: typeof limitedBot) => (await latestOf(bot)).exchangeMTGOrder?.coins ?? [];
  // Bitcoin has the limit, the other coin has none.
  expect((await coinsOf(limitedBot)).map((coin) => coin.stopScalingPriceBottom)).toEqual([Number(lowest), 0]);
  await movePrice(0.98);
  const [[limitedCoin], [unlimitedCoin]] = [await coinsOf(limitedBot), await coinsOf(unlimitedBot)];
  // Without a limit, the fall triggers a second purchase of the same size.
  expect(unlimitedCoin?.currentBaseAmount).toBeGreaterThan((limitedCoin?.currentBaseAmount ?? 0) * 1.5);
});

test('reports a changed delay only if the server has received it', async () => {
  const bot = await spotGrid();
  const path = `/tradingBotApiHost/grid_v5/${bot.id}/trigger_price/`;
  /** Sets a stop-loss that is triggered after this delay in seconds. */
  const after = async (delay: string) =>
    changeGridStop(
      await latestOf(bot),
      'stop-loss',
      { stop_type: 'profit_ratio', price: '-0.2', delay },
      // No success message.
      '',
      noProblem,
    );
  // The server processes the request, but its response is lost.
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  expect(await after('10')).toMatchObject({ status: 'accepted' });
  // A response with broken JSON: here, the server hasn't processed the request.
  await simulate('faults', { path, kind: 'brokenJson', times: 1 });
  expect(await after('30')).toMatchObject({ status: 'unknown' });
});
