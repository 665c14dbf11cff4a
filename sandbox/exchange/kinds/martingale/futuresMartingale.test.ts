/*
 * Follows one futures martingale bot from its start through a falling price to its liquidation.
 * The liquidation price in its record is compared with the preview before and after the first
 * fall, and the final loss with the investment.
 */
import { expect, test } from 'vitest';
import type { JsonObject } from '../../../market/wire';
import { checkBooks } from '../forTests';
import { openBot } from '../futuresGrid/gridsForTests';

test('a martingale bot has the liquidation price of its preview until the liquidation, and then ends with its loss', () => {
  const steps = { price_scale_type: 'percentage', price_scale_param: '0.02', take_profit_ratio: '0.1' };
  const coin = {
    ...steps,
    base: 'BTC.PERP',
    trend: 'long',
    leverage: '20',
    safety_orders: 2,
    volume_scale: '1',
  };
  const request = { base: 'BTC.PERP', quote: 'USDT', total_invest: '500', portfolio: [coin] };
  const { step, holding, read, exchange } = openBot(request, 'futures_martingale');
  const { preview } = exchange.holdings.terms('futures_martingale', request);
  // The request has no start price, so the preview is calculated from the current price, which
  // hasn't moved since the bot was opened.
  const expectedPrice = Number((preview as JsonObject).estimate_liquidation_price);
  // Fees and rounding cause small differences.
  const expectPreviewedPrice = () => expect(Number(read().maint_price) / expectedPrice).toBeCloseTo(1, 3);
  expectPreviewedPrice();
  step(0.97);
  expectPreviewedPrice();
  // Together with the first fall the price is now at 0.97 * 0.9 = 0.873 of its start, below the
  // liquidation price.
  step(0.9);
  expect(holding).toMatchObject({ status: 'canceled', reason: 'force_liquidation' });
  expect(holding.bot.lists?.rounds?.({})).toMatchObject({ results: [{ status: 'finished' }] });
  // The liquidation takes the whole investment, but no more.
  expect(Number(read().profit)).toBeCloseTo(-500, 6);
  checkBooks(exchange);
});
