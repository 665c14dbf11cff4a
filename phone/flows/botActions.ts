import type { Flow } from './submit';

// Actions of running bots, by their name in the menu. Types of bots that need other values have their own entry, such as
// "gridLeverageShort Stop-loss". `values` fills empty fields: "+20%" is a price 20% above the current one. To change a filled
// field or an option, use `steps`. `Flow` explains the other fields.

type BotAction = Pick<Flow, 'money' | 'values' | 'declines' | 'fees' | 'labels' | 'unproven'> & {
  steps?: Flow['steps'];
};

// The unit depends on the bot.
const investment = '400 USDT or 0.004 BTC';
/** By the labels in the forms for new bots. Each form has one of them. */
const newInvestment = { Investment: investment, 'Each purchase': '50' };
const withdrawnAmount = '10 USDT or 0.0005 BTC or 0.01 ETH';
const profitWithdrawal: BotAction = { money: 'returns', values: { Amount: '0.1 USDT or 0.000001 BTC' } };
const arbitrageProfit: BotAction = {
  ...profitWithdrawal,
  declines: 'Less than 1 USDT of the profit can be taken out right now',
};

export const botActions: Readonly<Record<string, BotAction>> = {
  'Add money': { money: 'spends', values: { Amount: investment } },
  'Buy once now': { money: 'spends', values: { Amount: investment } },
  'Change plan': { money: 'keeps', values: { 'Highest price': '90000' } },
  'Change the leverage': { steps: ['fill:Leverage=4'] },
  'Change the price range': { steps: ['fill:Number of grids=12'] },
  'Close the bot': { money: 'returns' },
  'Coins and shares': { money: 'keeps', steps: ['Equal shares'] },
  'Coins after a stop': { money: 'keeps', steps: ['Stop-loss…', 'Keep the coins'] },
  'Create again': { money: 'spends', values: newInvestment, labels: ['Investment in all'] },
  'Create the reverse': { money: 'spends', values: newInvestment },
  'Extra margin': { money: 'spends', values: { Amount: '300 USDT or 0.0004 BTC' } },
  'Follow the price up': { money: 'keeps', steps: ['The range moves up with the price'] },
  'Keep it running': { money: 'keeps' },
  'Leave early': { money: 'returns', declines: 'Not possible yet' },
  // "*" fills any field.
  Note: { money: 'keeps', values: { '*': 'Watch the range' } },
  Pause: { money: 'keeps' },
  'Pay out leftovers': { money: 'returns' },
  'Price range': { money: 'keeps', values: { 'Highest price': '+20%', 'Lowest price': '-20%' } },
  'Reduce the position': { values: { 'How much of the position': '0.0002 BTC or 0.1 ETH or 100 USDT' } },
  'Reinvest the profit': { money: 'keeps', declines: 'There is no profit to reinvest' },
  Rename: { money: 'keeps', steps: ['fill:Name=My bot'] },
  Resume: { money: 'keeps' },
  'Slippage limit': {
    money: 'keeps',
    steps: ['One limit for all coins'],
    values: { 'Slippage limit': '0.5' },
  },
  'Start now': { money: 'keeps' },
  'Stop-loss': {
    money: 'keeps',
    // Labels in the forms of all types of bots. Each form has only some of them.
    values: {
      Price: '-25%',
      'Price (USDT)': '-25%',
      'Upper price (USDT)': '+25%',
      'Lower price (USDT)': '-25%',
      'Stop-loss': '30',
      Loss: '100',
    },
  },
  'Take out': {
    money: 'returns',
    values: { Amount: withdrawnAmount },
    declines: 'Not possible yet',
  },
  'Take out money': { money: 'returns', values: { Amount: withdrawnAmount } },
  'Take out profit': { ...profitWithdrawal, declines: 'There is no profit to take out right now' },
  'cm_fsa Take out profit': arbitrageProfit,
  'fsa Take out profit': arbitrageProfit,
  // Sells a part of each coin, which costs a fee.
  'smart_rebalance Take out money': { money: 'returns', values: { Amount: withdrawnAmount }, fees: 0.002 },
  'Take-profit': {
    money: 'keeps',
    values: { Price: '+40%', 'Price (USDT)': '+40%', Gain: '50', Trades: '100' },
  },
  'Trigger price': { money: 'keeps', steps: ['fill:Price=1800'] },
  'gridLoan Close the bot': {
    money: 'returns',
    unproven: 'a part of the payout is in another coin, which the message converts',
  },
  'gridV4 Reinvest the profit': { money: 'keeps', steps: ['Reinvest automatically'] },
  'grid_v5 Reinvest the profit': { money: 'keeps', steps: ['Reinvest automatically'] },
  // This bot profits from falling prices.
  'gridLeverageShort Stop-loss': { money: 'keeps', values: { Price: '+25%' } },
  'gridLeverageShort Take-profit': { money: 'keeps', values: { Price: '-25%' } },
  'When it rebalances': { money: 'keeps', steps: ['At regular times', '1 week'] },
};

/** Types of bots that return money only at the end of their term, so the balance isn't checked after their actions. */
export const lockedKinds: ReadonlySet<string> = new Set(['bitfinex_certificate', 'dual_auto']);

/** Menu entries that other flows cover, or that are only available for seconds. */
export const coveredEntries: ReadonlySet<string> = new Set([
  'About this bot',
  'Chart of the pair',
  'Close',
  'See the copied bot',
  'Share',
  'Stop the change',
]);
