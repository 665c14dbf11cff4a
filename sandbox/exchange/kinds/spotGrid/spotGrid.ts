// Simulates spot grids.

import { day } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { Bot, Kind } from '../../bots/bot';
import { isClosingTrade } from '../../bots/history';
import type { TradingDesk } from '../../bots/tradingDesk';
import { formatMoney, multiply, parseMoney } from '../../money';
import { belowMinimumError, minOrderSize } from '../shares';
import { createStops, parseStopEntries } from '../stops';
import { createGridChanges } from './gridChanges';
import { createGridCosts } from './gridCosts';
import { convertAllCoins, type Credit, earnsBase, fundsOf } from './gridFunds';
import { createGridInvestment } from './gridInvestment';
import { createGridOpening } from './gridOpening';
import { createGridProfit } from './gridProfit';
import { createGridTrading } from './gridTrading';
import { evenLadders, type Ladders } from './ladders';

interface GridKind extends Kind {
  /** `credit` borrows money for the grid when it opens. */
  start: (desk: TradingDesk, request: JsonObject, credit?: Credit) => Bot;
}

/**
 * A spot grid: buys when the price falls to a line, and sells the same amount at the next higher line. `laddersOf` calculates the
 * lines and their amounts. After `gridOpening`, `gridTrading` fills the orders.
 */
export const spotGrid = (
  type: string,
  laddersOf: (request: JsonObject, pair: Pair) => Ladders = evenLadders,
): GridKind => ({
  type,
  terms: (request, pair, core) => {
    const price = parseMoney(request.condition) || core.priceOf(pair);
    const minimum = laddersOf(request, pair).minInvestment(price, minOrderSize(core, pair.quote));
    const funds = fundsOf(request, pair);
    const value = funds.reduce(
      (sum, [coin, amount]) => sum + (coin === pair.quote ? amount : multiply(price, amount)),
      0n,
    );
    if (value < minimum) throw belowMinimumError(minimum);
    return { funds, minInvestment: minimum };
  },
  maxPerPart: (request, pair, core) => {
    const price = core.priceOf(pair);
    const [coins, cash] = [parseMoney(request.base_amount) ?? 0n, parseMoney(request.quote_amount) ?? 0n];
    const { partAmount, count } = laddersOf(request, pair).build(price, multiply(coins, price) + cash);
    // Coin amount of the highest part.
    return partAmount(count - 1);
  },
  start: (desk, request, credit) => {
    const { pair } = desk;
    const { base, quote } = pair;
    /** The request with all later changes. */
    const settings: JsonObject = { ...request };
    const stops = createStops(desk, settings);
    const changes = createGridChanges(desk);
    const profit = createGridProfit();
    /** Executes the grid's trades, and tracks the average cost of its coins. */
    let costs = createGridCosts(desk);
    const trading = createGridTrading(desk, settings, {
      readLadders: () => laddersOf(settings, pair),
      trade: (...order) => costs.trade(...order),
      profit,
      onReinvested: (amount) => changes.note('profitAutoReinvest', amount),
    });
    const investment = createGridInvestment(desk, settings, {
      laddersOf: (gridSettings) => laddersOf(gridSettings, pair),
      trading,
      profit,
      changes,
      watchStops: stops.watch,
    });

    let openPrice = 0n;
    const opening = createGridOpening(desk, settings, () => {
      // If a stop is reached already, the bot ends before it buys anything.
      if (stops.watch()) return;
      openPrice = desk.price();
      if (credit) {
        credit.take();
        // Created again, as the balance now includes the loan.
        costs = createGridCosts(desk);
      }
      trading.placeGrid();
      costs.open(openPrice);
      stops.watch();
    });
    opening.awaitCondition();

    /** Balances and prices at the end of the grid, before its coins were sold. */
    let closingState: ReturnType<typeof convertAllCoins> | undefined;

    return {
      record: () => {
        const balances = closingState ?? { base: desk.botBalance(base), quote: desk.botBalance(quote) };
        const [baseText, quoteText] = [formatMoney(balances.base), formatMoney(balances.quote)];
        const gridTrades = desk.trades.filter(({ tag }) => !tag);
        const closingTrades = gridTrades.filter(isClosingTrade);
        const quoteInvestment = parseMoney(settings.quote_total_investment) ?? 0n;
        return {
          ...settings,
          ...(trading.isPaused() && { status: 'paused' }),
          ...(opening.isWaitingForLimit() && { status: 'openPosition' }),
          condition_triggered: openPrice !== 0n || opening.isWaitingForLimit(),
          base_total_investment: formatMoney(parseMoney(settings.base_total_investment) ?? 0n),
          // Later deposits and withdrawals are included. They are always in the quote coin.
          quote_total_investment: formatMoney(quoteInvestment + investment.addedLater()),
          base_amount: baseText,
          quote_amount: quoteText,
          // The app calculates the total profit of older grids from these two, so they include withdrawn profit.
          latest_base_amount: baseText,
          latest_quote_amount: formatMoney(balances.quote + profit.withdrawn()),
          base_amount_before_sell: baseText,
          quote_amount_before_sell: quoteText,
          // Both prices are in USDT.
          base_sell_price: formatMoney(
            closingState ? multiply(closingState.price, closingState.usdPerQuote) : 0n,
          ),
          quote_sell_price: formatMoney(closingState?.usdPerQuote ?? 0n),
          closed_price: formatMoney(closingState?.price ?? 0n),
          ...profit.record(),
          open_price: formatMoney(openPrice),
          ...costs.record(balances, profit.available()),
          // Records of these two types don't have this field.
          ...((type === 'gridV4' || type === 'grid_v5') && { avg_open_price: undefined }),
          ...trading.record(),
          trx_history: closingTrades.length,
          trx_24h: closingTrades.filter(({ time }) => time > desk.now() - day).length,
          closed_exchange_order_count: gridTrades.length,
        };
      },
      close: ({ close_sell_model, convert_into_earn_coin }) => {
        const defaultModel = convert_into_earn_coin === true ? 'TO_QUOTE' : 'NOT_SELL';
        settings.close_sell_model = close_sell_model ?? settings.close_sell_model ?? defaultModel;
        trading.end();
        costs.close();
        credit?.repay(costs.trade);
        closingState = convertAllCoins(desk, settings.close_sell_model, earnsBase(type, request, pair));
      },
      orders: trading.orders,
      extractable: trading.withdrawableProfit,
      lists: changes.lists,
      // By the action in the request's path, such as ".../grid_v5/{id}/transfer/". The caller sends the changed record to the user,
      // so actions don't need `desk.changed`.
      actions: {
        ...investment.actions,
        trigger_price: (body) => {
          for (const entry of parseStopEntries(body, trading.hasOpened)) {
            // Other entries change the price at which the grid starts. They are rejected once it has opened.
            if (stops.change(entry)) continue;
            settings.condition = entry.price ?? entry.value ?? '';
            settings.condition_direction = entry.direction;
            opening.awaitCondition();
          }
          if (trading.hasOpened()) stops.watch();
        },
        modify_slippage: ({ slippage }) => opening.changeSlippage(slippage),
        close_sell_model: (body) => {
          for (const [name, value] of Object.entries(body))
            if (name.startsWith('close_sell_model')) settings[name] = value;
        },
        profit_auto_reinvest: ({ profit_auto_reinvest }) => Object.assign(settings, { profit_auto_reinvest }),
        moving_grid_option: (option) => {
          const movingFields = [
            'indicator_type',
            'indicator_interval',
            'indicator_param',
            'trailing_up_param',
          ];
          const movingSettings = Object.fromEntries(
            movingFields.map((name) => [`moving_${name}`, option[`moving_${name}`]]),
          );
          Object.assign(settings, movingSettings);
          if (trading.isActive()) trading.watch();
          return movingSettings;
        },
        pause: trading.pause,
        resume: trading.resume,
      },
    };
  },
});
