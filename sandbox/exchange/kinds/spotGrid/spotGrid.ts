// Simulates spot grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { day } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import { type Bot, type BotTrade, isClosingTrade, type Kind, type TradingDesk } from '../../bots/bot';
import { absolute, formatMoney, minOf, type Money, money, multiply, parseMoney } from '../../money';
import { spotFee, withFee } from '../../spot/trade';
import { aboveMaximumError, belowMinimumError, minOrderSize } from '../shares';
import { createStops, parseStopEntries } from '../stops';
import { createGridChanges } from './gridChanges';
import { createGridCosts } from './gridCosts';
import { convertAllCoins, type Credit, earnsBase, fundsOf } from './gridFunds';
import { evenLadders, type Ladder, type Ladders, moveWithPrice } from './ladders';
import { awaitedPrice, widenLimit } from './openingLimit';

const one = money(1);
/** Minimum profit for reinvesting, relative to the investment. */
const minReinvestment = money('0.002');

interface GridKind extends Kind {
  /** `credit` borrows money for the grid when it opens. */
  start: (desk: TradingDesk, request: JsonObject, credit?: Credit) => Bot;
}

/**
 * A spot grid: buys when the price falls to a line, and sells the same amount at the next higher line. Only the nearest line on
 * each side is watched. `laddersOf` calculates the lines and their amounts.
 *
 * Between two lines is a "part" of the investment. It is either in the quote coin, with a buy order at the lower line, or in the
 * base coin, with a sell order at the higher one. `ladder.held(n)` is the amount of base coins while the n lowest parts are in the
 * quote coin.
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
    const { held, count } = laddersOf(request, pair).build(price, multiply(coins, price) + cash);
    // Coin amount of the highest part.
    return held(count - 1) - held(count);
  },
  start: (desk, request, credit) => {
    const { pair } = desk;
    const { base, quote } = pair;
    /** The request with all later changes. */
    const settings: JsonObject = { ...request };
    const isCountedInBase = earnsBase(type, request, pair);
    const stops = createStops(desk, settings);
    const purchases = new Map<number, BotTrade>();
    const { holdings, note, lists } = createGridChanges(desk);
    /** Undefined until the grid opens. */
    let ladder: Ladder | undefined;
    /**
     * `parts` is the number of parts in the quote coin, and so of buy orders. They are at the lines 0 to `parts - 1`, and sell
     * orders from line `parts + 1` on. The line between them has no order.
     * `addedLater` is the investment since the start minus withdrawals.
     */
    let [parts, openPrice, gridProfit, withdrawn, reinvested, addedLater] = [0, 0n, 0n, 0n, 0n, 0n];
    let [isPaused, isWaitingForLimit] = [false, false];
    let watches: (() => void)[] = [];
    /** Balances and prices at the end of the grid, before its coins were sold. */
    let closingState: ReturnType<typeof convertAllCoins> | undefined;

    /** Executes the grid's trades, and tracks the average cost of its coins. */
    let costs = createGridCosts(desk);

    const lineAt = (index: number) => ladder?.line(index) ?? 0n;
    /** Coin amount of the part between a line and the next higher one. */
    const partAt = (index: number) => (ladder ? ladder.held(index) - ladder.held(index + 1) : 0n);
    const availableProfit = () => gridProfit - withdrawn - reinvested;
    /** Cost of all buy orders. */
    const costOfBuyOrders = () => {
      let sum = 0n;
      for (let i = 0; i < parts; i += 1) sum += withFee(multiply(partAt(i), lineAt(i)));
      return sum;
    };

    const stopWatching = () => {
      for (const stop of watches) stop();
      watches = [];
    };
    const watch = () => {
      stopWatching();
      if (!ladder) return;
      const above = partAt(parts) > 0n ? ladder.line(parts + 1) : undefined;
      if (parts > 0) watches.push(desk.atPrice('below', lineAt(parts - 1), buyPart));
      if (above !== undefined) watches.push(desk.atPrice('above', above, sellPart));
      watches.push(...moveWithPrice(desk, settings, placeGrid));
    };
    const buyPart = () => {
      parts -= 1;
      purchases.set(parts, costs.trade('buy', partAt(parts), lineAt(parts)));
      watch();
      desk.changed();
    };
    const sellPart = () => {
      const [purchase, amount] = [purchases.get(parts), partAt(parts)];
      const sale = costs.trade('sell', amount, lineAt(parts + 1), { closes: purchase });
      // Initial coins count as bought at the line below.
      const cost = purchase ? purchase.value + purchase.fee : withFee(multiply(lineAt(parts), amount));
      const profit = sale.value - sale.fee - cost;
      sale.earned = profit;
      gridProfit += profit;
      desk.recordProfit(profit);
      purchases.delete(parts);
      parts += 1;
      const isWorthReinvesting = extractable() > multiply(desk.invested(), minReinvestment);
      if (settings.profit_auto_reinvest === true && isWorthReinvesting) reinvest();
      else watch();
      desk.changed();
    };
    const reinvest = () => {
      const amount = availableProfit();
      reinvested += amount;
      placeGrid();
      note('profitAutoReinvest', amount);
    };

    /** Places the grid around the latest price, with the whole balance except for its profit and the amount to withdraw. */
    const placeGrid = (amountToWithdraw = 0n) => {
      const price = desk.price();
      // Value of the coins in the quote coin, after the fee of a sale.
      const coins = multiply(multiply(desk.botBalance(base), price), one - spotFee.maker);
      ladder = laddersOf(settings, pair).build(
        price,
        coins + desk.botBalance(quote) - availableProfit() - amountToWithdraw,
      );
      parts = ladder.partsAt(price);
      purchases.clear();
      const missingAmount = ladder.held(parts) - desk.botBalance(base);
      const side = missingAmount > 0n ? 'buy' : 'sell';
      if (missingAmount) costs.trade(side, absolute(missingAmount), price, { tag: 'open_position' });
      watch();
    };
    const open = () => {
      // If a stop is reached already, the bot ends before it buys anything.
      if (stops.watch()) return;
      openPrice = desk.price();
      if (credit) {
        credit.take();
        // Created again, as the balance now includes the loan.
        costs = createGridCosts(desk);
      }
      placeGrid();
      costs.open(openPrice);
      stops.watch();
    };
    /** Opens the grid, or waits for a price within the limit that the user has set for opening. */
    const openWithinLimit = () => {
      const priceLevel = awaitedPrice(settings, desk.price());
      isWaitingForLimit = priceLevel !== undefined;
      if (!priceLevel) return open();
      watches = [desk.atPrice(priceLevel.side, priceLevel.level, startGrid)];
    };
    const startGrid = () => {
      stopWatching();
      openWithinLimit();
      desk.changed();
    };
    const awaitCondition = () => {
      stopWatching();
      const condition = parseMoney(settings.condition);
      if (!condition) return openWithinLimit();
      // "-1" waits until the price has fallen to the condition.
      const direction = String(settings.condition_direction || (condition > desk.price() ? 1 : -1));
      watches = [desk.atPrice(direction === '-1' ? 'below' : 'above', condition, startGrid)];
    };
    awaitCondition();

    const minInvestmentOf = (rules: Ladders) =>
      rules.minInvestment(desk.price(), minOrderSize(desk.core, quote));
    /**
     * Changes settings and investment together. Rejects both if the result is invalid. `addedInvestment` is negative for
     * withdrawals.
     */
    const adjust = (changedSettings: JsonObject, addedInvestment: Money) => {
      const minimum = minInvestmentOf(laddersOf({ ...settings, ...changedSettings }, pair));
      if (desk.totalValue() - availableProfit() + addedInvestment < minimum) throw belowMinimumError(minimum);
      // An investment alone is distributed over all lines, so it must be large enough for an order at each.
      if (addedInvestment > 0n && !Object.keys(changedSettings).length && addedInvestment < minimum)
        throw belowMinimumError(minimum);
      const transferResult =
        addedInvestment > 0n ? desk.transfer('investment', 'in', addedInvestment) : undefined;
      addedLater += addedInvestment;
      const balancesBefore = holdings();
      Object.assign(settings, changedSettings);
      if (ladder && !isPaused) placeGrid(addedInvestment < 0n ? -addedInvestment : 0n);
      if (ladder) stops.watch();
      // Withdrawals are also recorded as "addPosition", with a negative amount.
      note(
        Object.keys(changedSettings).length ? 'adjustParams' : 'addPosition',
        addedInvestment,
        balancesBefore,
      );
      return (
        transferResult ??
        (addedInvestment < 0n ? desk.transfer('investment', 'out', -addedInvestment) : undefined)
      );
    };

    /** The available profit, without money that the buy orders need. */
    const extractable = () => {
      const freeProfit = minOf(availableProfit(), desk.botBalance(quote) - costOfBuyOrders());
      return freeProfit > 0n ? freeProfit : 0n;
    };
    const takeProfit = (amount: Money) => {
      const withdrawable = extractable();
      if (amount <= 0n || amount > withdrawable) throw aboveMaximumError(withdrawable);
      withdrawn += amount;
      return desk.transfer('profit', 'out', amount);
    };
    /** The investment that can be withdrawn while the grid runs. */
    const withdrawableInvestment = () => {
      const freeInvestment =
        isPaused || !ladder
          ? desk.botBalance(quote) - availableProfit()
          : desk.totalValue() - availableProfit() - minInvestmentOf(laddersOf(settings, pair));
      return freeInvestment > 0n ? freeInvestment : 0n;
    };

    return {
      record: () => {
        const balances = closingState ?? { base: desk.botBalance(base), quote: desk.botBalance(quote) };
        const [baseText, quoteText] = [formatMoney(balances.base), formatMoney(balances.quote)];
        const gridTrades = desk.trades.filter(({ tag }) => !tag);
        const closingTrades = gridTrades.filter(isClosingTrade);
        return {
          ...settings,
          ...(isPaused && { status: 'paused' }),
          ...(isWaitingForLimit && { status: 'openPosition' }),
          condition_triggered: openPrice !== 0n || isWaitingForLimit,
          base_total_investment: formatMoney(parseMoney(settings.base_total_investment) ?? 0n),
          // Later deposits and withdrawals are included. They are always in the quote coin.
          quote_total_investment: formatMoney(
            (parseMoney(settings.quote_total_investment) ?? 0n) + addedLater,
          ),
          base_amount: baseText,
          quote_amount: quoteText,
          // The app calculates the total profit of older grids from these two, so they include withdrawn profit.
          latest_base_amount: baseText,
          latest_quote_amount: formatMoney(balances.quote + withdrawn),
          quote_need: formatMoney(costOfBuyOrders()),
          base_amount_before_sell: baseText,
          quote_amount_before_sell: quoteText,
          // Both prices are in USDT.
          base_sell_price: formatMoney(
            closingState ? multiply(closingState.price, closingState.usdPerQuote) : 0n,
          ),
          quote_sell_price: formatMoney(closingState?.usdPerQuote ?? 0n),
          closed_price: formatMoney(closingState?.price ?? 0n),
          grid_profit: formatMoney(gridProfit),
          profit_withdrawn: formatMoney(withdrawn),
          profit_reinvest: formatMoney(reinvested),
          open_price: formatMoney(openPrice),
          ...costs.record(balances, availableProfit()),
          // Records of these two types don't have this field.
          ...((type === 'gridV4' || type === 'grid_v5') && { avg_open_price: undefined }),
          // Above the highest line, only the part below the price exists.
          per_volume: formatMoney(partAt(parts) || partAt(parts - 1)),
          trx_history: closingTrades.length,
          trx_24h: closingTrades.filter(({ time }) => time > desk.now() - day).length,
          exchange_order_count: (ladder?.count ?? 0) + gridTrades.length,
          closed_exchange_order_count: gridTrades.length,
        };
      },
      close: ({ close_sell_model, convert_into_earn_coin }) => {
        const defaultModel = convert_into_earn_coin === true ? 'TO_QUOTE' : 'NOT_SELL';
        settings.close_sell_model = close_sell_model ?? settings.close_sell_model ?? defaultModel;
        isPaused = false;
        costs.close();
        credit?.repay(costs.trade);
        closingState = convertAllCoins(desk, settings.close_sell_model, isCountedInBase);
      },
      orders: () => {
        if (!ladder || isPaused) return [];
        const buys = Array.from({ length: parts }, (_, i) => parts - 1 - i);
        const sales = Array.from({ length: ladder.count - parts }, (_, i) => parts + i);
        return [
          ...buys.map((i) => ({ side: 'buy', price: lineAt(i), amount: partAt(i) }) as const),
          ...sales.map((i) => ({ side: 'sell', price: lineAt(i + 1), amount: partAt(i) }) as const),
        ];
      },
      extractable,
      lists,
      // By the action in the request's path, such as ".../grid_v5/{id}/transfer/". The caller sends the changed record to the user,
      // so actions don't need `desk.changed`.
      actions: {
        transfer: ({ type: transferType, direction, amount: amountText }) => {
          const amount = parseMoney(amountText) ?? 0n;
          if (amount <= 0n) throw new RejectedRequestError(-30002, 'invalid amount');
          if (transferType === 'profit' && direction === 'out') return takeProfit(amount);
          if (transferType !== 'investment')
            throw new RejectedRequestError(-1, `a grid takes no ${String(transferType)}`);
          if (direction === 'in') return adjust({}, amount);
          if (amount > withdrawableInvestment()) throw aboveMaximumError(withdrawableInvestment());
          return adjust({}, -amount);
        },
        take_profit: () => takeProfit(extractable()),
        adjust_params: ({ top, bottom, row, grid_type, quote_invest }) => {
          const changedSettings = Object.entries({ top, bottom, row, grid_type });
          const changed = changedSettings.filter(
            ([name, value]) => value && String(value) !== String(settings[name]),
          );
          adjust(Object.fromEntries(changed), parseMoney(quote_invest) ?? 0n);
        },
        trigger_price: (body) => {
          for (const entry of parseStopEntries(body, () => ladder !== undefined)) {
            // Other entries change the price at which the grid starts. They are rejected once it has opened.
            if (stops.change(entry)) continue;
            settings.condition = entry.price ?? entry.value ?? '';
            settings.condition_direction = entry.direction;
            awaitCondition();
          }
          if (ladder) stops.watch();
        },
        /** Changes the maximum distance from the latest price for opening. */
        modify_slippage: ({ slippage }) => {
          if (!isWaitingForLimit) throw new RejectedRequestError(-3004, 'the grid has begun');
          widenLimit(settings, desk.price(), slippage);
          startGrid();
        },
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
          if (ladder && !isPaused) watch();
          return movingSettings;
        },
        pause: () => {
          if (!ladder) throw new RejectedRequestError(-3004, 'the grid has not begun');
          isPaused = true;
          stopWatching();
        },
        resume: () => {
          if (!isPaused) throw new RejectedRequestError(-3004, 'the grid is not paused');
          isPaused = false;
          placeGrid();
        },
      },
    };
  },
});
