import { demoSignIn } from '../../sandbox/account/accounts';
import { demoUserId } from '../../sandbox/core/demoAccount';
import type { FormKey } from '../../src/bot/screens/create/botKinds';
import type { ChangeKind as Kind } from '../../src/change/recovery/changeKinds';
import type { Flow } from './submit';

// All forms that move money or change something, by the kind of change that they end with. New kinds of changes and bots don't
// compile without an entry. The forms of an area run on the same phone, in this order. Steps lead to a form and fill in what has
// no default: `complete` then presses the primary buttons until the change is accepted.
//
// Steps name buttons, such as "Buy", "More#1" for the first of several, "Long grid…" for any name that starts like this, and
// "Buy {amount}" for any amount. `submitPage` and steps with a colon, such as "open:" and "fill:", are listed in
// `phone/steps.ts`. `Flow` explains the other fields.

type Form = Exclude<Kind, 'bot.create'> | `bot.create/${FormKey | 'copy_bot'}` | UnloggedForm;
/** These don't use `change`. Add new ones by hand. */
type UnloggedForm =
  | 'account.antiPhishing'
  | 'account.authenticator'
  | 'account.password'
  | 'wallet.export'
  | 'wallet.saveAddress';

type Steps = Flow['steps'];
type OneFlow = Omit<Flow, 'change'>;
/** One or several flows, or the reason why there is none. */
export type Entry = OneFlow | readonly OneFlow[] | { reason: string };
// During a flow, the available balance has to fall (`spends`), rise (`returns`) or stay the same (`keeps`).
const spends = (...steps: Steps): OneFlow => ({ steps, money: 'spends' });
const returns = (...steps: Steps): OneFlow => ({ steps, money: 'returns' });
const keeps = (...steps: Steps): OneFlow => ({ steps, money: 'keeps' });
/** Returns money whose amount the form doesn't state, such as that locked by an order. */
const cancels = (...steps: Steps): OneFlow => ({ steps, money: 'returns', isUnnamed: true });
/** Whether the balance falls or rises depends on the market, so only the amounts are checked. */
const trades = (...steps: Steps): OneFlow => ({ steps });
/** Moves no money. `shows` runs after `steps`: it opens a page with the result, and ends with what that page must show. */
const saves = (shows: Steps, ...steps: Steps): OneFlow => ({ steps, money: 'keeps', shows });

/** Pays one coin for another. */
const swaps = (...steps: Steps): OneFlow => ({ steps, money: 'swaps' });

/** Only fees and profits move, as the margin stays in the futures account. The form doesn't state them, so they aren't checked. */
const positions = (...steps: Steps): OneFlow => ({ steps, isUnnamed: true });

/** Covered by `changeBots`. */
const inMenu = { reason: 'in the menus of running bots' };
const untried = (reason: string) => ({ reason });

const newBot = (key: FormKey, ...steps: Steps) => spends(`open:CreateBotDetails botType=${key}`, ...steps);

/** What each form for new bots creates: fields of the request. Ids that depend on the sandbox's data end in "…". */
export const createdBots: Readonly<Record<FormKey | 'copy_bot', NonNullable<Flow['record']>>> = {
  copy_bot: { type: 'copy_bot' },
  grid_v5: { type: 'grid_v5' },
  btcUsdt: { type: 'grid_v5', copy_type: 'btcUsdt' },
  ethUsdt: { type: 'grid_v5', copy_type: 'ethUsdt' },
  ethBtc: { type: 'grid_v5', copy_type: 'ethBtc' },
  ig: { type: 'ig' },
  gridShort: { type: 'gridShort' },
  gridLoan: { type: 'gridLoan' },
  gridLeverage: { type: 'gridLeverage' },
  future_grid_v4: { type: 'future_grid_v4', trend: 'long' },
  LOAN_GRID: { type: 'future_grid_v4', cate_type: 'LOAN_GRID' },
  LEVERAGE_GRID: { type: 'future_grid_v4', cate_type: 'LEVERAGE_GRID' },
  HEDGING_GRID: { type: 'future_grid_v4', trend: 'long', leverage: '1', quote: 'BTC' },
  FuturesMoonGrid: { type: 'future_grid_v4', cate_type: 'FUTURES_MOON', quote: 'USDT' },
  FuturesMoonGridForEB: { type: 'future_grid_v4', cate_type: 'FUTURES_MOON', quote: 'BTC' },
  BONUS_GRID: { type: 'future_grid_v4', investment_from: 'FUTURE_GRID_BONUS', bonus_id: '…' },
  RISK_LESS_GRID: { type: 'future_grid_v4', copy_type: 'ready_grid' },
  RISK_LESS_HEDGE: { type: 'future_hedge_grid', copy_type: 'hedge_grid' },
  RANKED_GRID: { type: 'grid_v5', copy_type: 'ratio_rank', copy_from: '…' },
  RANKED_FUTURES_GRID: { type: 'future_grid_v4', copy_type: 'ratio_rank', copy_from: '…' },
  future_hedge_grid: { type: 'future_hedge_grid' },
  martingale_single: { type: 'martingale', sub_type: 'normal', base_list: ['BTC'] },
  martingale_multi: { type: 'martingale', sub_type: 'normal', base_list: ['BTC', 'ETH'] },
  martingale_smart_trade: { type: 'martingale', sub_type: 'smart_trade' },
  futures_martingale: { type: 'futures_martingale' },
  smart_rebalance_multi_coins: { type: 'smart_rebalance', sub_type: 'multi_coins' },
  smart_rebalance_double_coins: { type: 'smart_rebalance', sub_type: 'double_coins' },
  fsa: { type: 'fsa' },
  cm_fsa: { type: 'cm_fsa' },
  smartTrade: { type: 'smartTrade', smart_type: 'smart_trade' },
  trailingBuy: { type: 'smartTrade', smart_type: 'smart_trade_buy_only' },
  trailingSell: { type: 'smartTrade', smart_type: 'smart_trade_sell_only' },
  stopLimit: { type: 'stopLimit' },
  trailingStop: { type: 'trailingStop' },
  smart_copy: { type: 'smart_copy' },
  aip: { type: 'aip' },
  enhanced_aip: { type: 'enhanced_aip' },
  twap: { type: 'twap' },
};

const range = ['fill:Lowest price=60000', 'fill:Highest price=75000', 'fill:Number of grids=10'];

const spotPage = ['open:main', 'Trade', 'Spot'];
const futuresPage = ['open:main', 'Trade', 'Futures'];
/** A trader that the demo user follows. */
const trader = '0xe21775153acd692d3c245a6bb7c05e62a3821d29';
/** On the chain TRC20. */
const withdrawalAddress = 'TNXd4YC1QahapTWMfq3CdWshtXC7in5kKT';
const usualAddress = ['fill:City=Dublin', 'fill:Street and number=Quay 1', 'fill:Postal code=D01 X2X2'];
/** Makes orders fill slowly in pairs with a thin order book. */
const slowly = ['Slippage limit…', 'fill:Slippage limit=0.01', 'Save'];
const partExits = ['More, …', 'Take-profit / stop-loss of parts'];

const botsPage = ['open:main', 'Bots'];
const allBots = [...botsPage, 'More#1'];
/** From the list of bots that aren't part of a group. */
const groupSheet = [...allBots, 'Group bots'];
/** Adds a strategy to the user's lead bot. It uses that bot's money, so the available balance stays the same. */
const ledStrategy = (name: string, investment: number) =>
  keeps(...botsPage, 'Copy trading (…', 'Start a strategy, …', name, `fill:Investment=${investment}`);

/** Invests in the product of a page. `record`: the ledger account that receives the money. */
const invests = (productId: string, page: string, ...steps: Steps): OneFlow => ({
  ...spends(`open:${page} productId=${productId}`, ...steps),
  record: { to: `${demoUserId}/earn/${productId}` },
});
const earnPage = (tab: string) => ['open:main', 'Earn', tab];
const dualBot = (investment: string, ...choices: Steps) =>
  spends(
    'open:DualStrategyPage kind=price base=BTC quote=USDT',
    ...choices,
    'Next',
    `fill:Investment=${investment}`,
  );

/** Menu of the bot that was created last. */
const dualBotMenu = [...botsPage, 'Dual investment (…', 'More, …#1'];

const card = 'card_id=7000101';
const cardPage = `open:PayCardManage ${card}`;
const deliveryAddress = [
  'fill:City=Dublin',
  'fill:Street=Quay',
  'fill:House number=1',
  'fill:Postal code=D01X2X2',
];
const birthday = ['Date of birth', '1990', 'January 1990', 'January 1, 1990'];

// Without parameters, `open:` uses examples from the sandbox's data: see `openPage`.
const moderator = 'switch:community/standing={"rights":["bot_push_top"]}';
const expert = 'open:KolPage';
const strategy = 'open:CopyTradeStrategyDetail strategyId=1';
const links = 'open:InvitationLinkListPage';
/** The home page, opened by the link of a bonus task. */
const firstGrid = ['open:main', 'open:VELKOR bonus_task_id=first_grid'];

export const forms: Readonly<Record<Form, Entry>> = {
  // Comes first, as the list initially shows only the newest bots.
  'bot.group': saves(
    [...botsPage, 'Group of bots…'],
    ...groupSheet,
    'fill:Name of the group=Calm',
    'XRP/USDT',
    'DOT/BTC',
  ),
  'bot.dissolveGroup': saves(
    [...groupSheet, 'XRP/USDT'],
    ...botsPage,
    'More, Calm, Group of bots',
    'Ungroup',
  ),
  'bot.change': {
    ...returns(...allBots, 'Take out profits'),
    labels: ['Take out the profit of 6 bots'],
  },
  'bot.close': { ...returns(...allBots, 'Close several', 'ETH/USDT#2', 'XRP/USDT'), isUnnamed: true },

  'bot.create/copy_bot': spends('open:CreateAutoCopyBotPage', 'fill:Investment=900'),
  'bot.create/grid_v5': [
    newBot('grid_v5', 'fill:Investment=500'),
    newBot(
      'grid_v5',
      'More settings',
      'Stop-loss',
      'fill:Stop-loss=20000',
      'Confirm',
      'Take-profit',
      'fill:Take-profit=150000',
      'Confirm',
      'fill:Investment=150',
    ),
    spends(...botsPage, 'New bot', 'On-chain grid', 'fill:Investment=500'),
    ledStrategy('Spot grid', 100),
  ],
  'bot.create/btcUsdt': newBot('btcUsdt', 'fill:Investment=500'),
  'bot.create/ethUsdt': newBot('ethUsdt', 'fill:Investment=500'),
  'bot.create/ethBtc': newBot('ethBtc', 'fill:Investment=0.06'),
  'bot.create/ig': newBot('ig', 'fill:Investment=500'),
  'bot.create/gridShort': newBot('gridShort', 'fill:Investment=0.02'),
  'bot.create/gridLoan': newBot('gridLoan', ...range, 'fill:Investment=0.02'),
  'bot.create/gridLeverage': newBot('gridLeverage', ...range, 'fill:Investment=500'),
  'bot.create/future_grid_v4': [
    newBot('future_grid_v4', 'fill:Investment=500'),
    newBot(
      'future_grid_v4',
      'More settings',
      'Stop-loss',
      'fill:Price (USDT)=50000',
      'Set stop-loss',
      'Take-profit',
      'fill:Price (USDT)=150000',
      'Set take-profit',
      'fill:Investment=300',
    ),
  ],
  'bot.create/LOAN_GRID': newBot('LOAN_GRID', 'fill:Investment=0.02'),
  'bot.create/LEVERAGE_GRID': newBot('LEVERAGE_GRID', 'fill:Investment=0.02'),
  'bot.create/HEDGING_GRID': newBot('HEDGING_GRID', 'fill:Investment=0.02'),
  'bot.create/FuturesMoonGrid': newBot('FuturesMoonGrid', 'fill:Investment=500'),
  'bot.create/FuturesMoonGridForEB': newBot('FuturesMoonGridForEB', 'fill:Investment=0.03'),
  'bot.create/BONUS_GRID': keeps('open:G4FBonusAiCreateOrder'),
  'bot.create/RISK_LESS_GRID': spends('open:RiskLessActivityPage copy_type=ready_grid'),
  'bot.create/RISK_LESS_HEDGE': spends('open:RiskLessActivityPage copy_type=hedge_grid'),
  'bot.create/RANKED_GRID': spends('open:GridRatioRankGridV4Page', 'fill:Investment=500'),
  'bot.create/RANKED_FUTURES_GRID': spends('open:BotRankPage', 'High wire', 'fill:Investment=500'),
  'bot.create/future_hedge_grid': newBot(
    'future_hedge_grid',
    'Long grid…',
    'fill:Investment…=500',
    'Add this grid',
  ),
  'bot.create/martingale_single': [
    newBot('martingale_single', 'fill:Investment=900'),
    ledStrategy('Martingale', 600),
  ],
  'bot.create/martingale_multi': newBot('martingale_multi', 'fill:Investment=500'),
  'bot.create/martingale_smart_trade': newBot('martingale_smart_trade', 'fill:Investment=1200'),
  'bot.create/futures_martingale': newBot('futures_martingale', 'fill:Investment=500'),
  'bot.create/smart_rebalance_multi_coins': [
    newBot('smart_rebalance_multi_coins', 'fill:Investment=500'),
    ledStrategy('Rebalancing', 100),
  ],
  'bot.create/smart_rebalance_double_coins': newBot('smart_rebalance_double_coins', 'fill:Investment=500'),
  'bot.create/fsa': newBot('fsa', 'fill:Investment=500'),
  'bot.create/cm_fsa': newBot('cm_fsa', 'fill:Investment=500'),
  'bot.create/smartTrade': newBot('smartTrade', 'fill:Purchase price=60000', 'fill:Amount=0.005'),
  'bot.create/trailingBuy': {
    ...newBot(
      'trailingBuy',
      'fill:Trigger price=65000',
      'fill:Distance from the turning point=2',
      'fill:Amount=0.005',
    ),
    // The exchange also locks the difference to the highest possible price.
    fees: 0.03,
  },
  'bot.create/trailingSell': newBot(
    'trailingSell',
    'fill:Trigger price=70000',
    'fill:Distance from the turning point=2',
    'fill:Amount=0.005',
  ),
  'bot.create/stopLimit': newBot(
    'stopLimit',
    'fill:Trigger price=65000',
    'fill:Order price=64000',
    'fill:Amount=0.005',
  ),
  'bot.create/trailingStop': newBot(
    'trailingStop',
    'fill:Purchase price=65000',
    'fill:Distance from the turning point=2',
    'fill:Amount=0.005',
  ),
  'bot.create/smart_copy': [
    // The user's own signal is preselected.
    { ...newBot('smart_copy', 'fill:Investment=500'), record: { kol_signal_id: '3' } },
    {
      ...newBot('smart_copy', 'Signal…', 'Breakout of the large ones', 'fill:Investment=500'),
      record: { kol_signal_id: '1' },
    },
    {
      ...spends(
        strategy,
        'Subscribe',
        'Start a smart copy',
        'Confirm',
        'Continue with BTC',
        'fill:Investment=500',
      ),
      record: { kol_signal_id: '1', copy_from: '1' },
    },
  ],
  'bot.create/aip': newBot('aip', 'fill:Each purchase=50'),
  'bot.create/enhanced_aip': newBot('enhanced_aip', 'fill:Each purchase=50'),
  'bot.create/twap': newBot('twap', 'fill:Each part buys for=20'),

  // Adds the short grid to the hedge that was created above with a long one.
  'bot.append': spends(
    ...botsPage,
    'Hedge grid (…',
    'BTC/USDT#1',
    'Short grid',
    'Add this grid',
    'fill:Investment…=50',
  ),
  'bot.basket': inMenu,
  'bot.cardFields': saves([...allBots, 'Shown on cards…', 'Note=off'], ...allBots, 'Shown on cards…', 'Note'),
  'bot.extract': untried('no page uses it'),
  'bot.riskPlan': saves(['open:FSARiskPlan', 'You have joined'], 'open:FSARiskPlan', 'Join'),
  'bot.moderate': saves(
    [moderator, 'open:BotFeedDetail', 'Moderate this bot', 'Unpin it from the top'],
    moderator,
    'open:BotFeedDetail',
    'Moderate this bot',
    'Pin it to the top',
  ),
  'bot.publish': saves(
    ['open:GridOrderShareSettings', 'Save'],
    'open:GridOrderShareSettings',
    'Let others follow it',
  ),
  'bot.report': keeps(
    'open:GridOrderStuckReportPage',
    'Screenshot 1',
    'fill:E-mail=demo@velkor.test',
    'fill:What is wrong?=The bot has stopped.',
  ),
  'bot.say': saves(
    ['open:BotFeedDetail', 'A calm bot.'],
    'open:BotFeedDetail',
    'Say something about this bot',
    'fill:What do you think?=A calm bot.',
  ),
  'bot.set': inMenu,

  // The sandbox's approval request expires five minutes after its start.
  'card.decide': saves(
    [cardPage, 'Approvals…', 'Lantern Tickets…#1', 'Approved…'],
    cardPage,
    'Approvals…',
    'Lantern Tickets…#1',
  ),
  'card.moveIn': spends(`open:PayCardTransfer ${card}`, 'fill:Amount=50'),
  'card.moveOut': returns(`open:PayCardTransfer ${card}`, 'Switch direction', 'fill:Amount=20'),
  'card.setLimits': saves(
    [`open:PayCardSpendingLimit ${card}`, 'Per day=900'],
    `open:PayCardSpendingLimit ${card}`,
    'fill:Per day=900',
  ),
  'card.setAutoTransfer': {
    ...saves([`open:PayCardAutoTransfer ${card}`, 'Turn off'], `open:PayCardAutoTransfer ${card}`),
    record: { trigger_amount: '100', transfer_amount: '200' },
  },
  'card.setVerifyMethod': saves(
    [cardPage, 'Confirm online payments', 'In use'],
    cardPage,
    'Confirm online payments',
  ),
  'card.setVoucher': saves(
    [`open:PayCardTransactions ${card}`, 'Bright…', '1 photo'],
    `open:PayCardTransactions ${card}`,
    'Bright…',
    'Receipts…',
    'Add photo',
  ),
  'card.setAddress': saves(
    [cardPage, 'Card by mail', '…Cork'],
    cardPage,
    'Card by mail',
    'Change the address',
    'fill:City=Cork',
  ),
  'card.changeDelivery': saves([cardPage, 'Card by mail', 'My card has arrived'], cardPage, 'Card by mail'),
  'card.setStatus': saves([cardPage, 'Unfreeze'], cardPage, 'Freeze'),
  'card.order': [
    saves(
      [...earnPage('Card'), 'ADA LOVELACE'],
      'open:PayCardCreateStepOne card_type=NORMAL',
      ...deliveryAddress,
      ...birthday,
    ),
    saves(
      ['open:VipLoungeBenefits', 'Redeem'],
      'open:PayCardCreateStepOne card_type=VIP',
      ...deliveryAddress,
      ...birthday,
    ),
    saves(
      [...earnPage('Card'), 'Family', 'BEN LOVELACE'],
      'open:PayCardCreateStepOne card_type=FAMILY',
      'fill:First name=Ben',
      'fill:Last name=Lovelace',
      'fill:Phone number=850000001',
      'fill:E-mail address=ben@velkor.test',
      'Country',
      'Japan',
      ...deliveryAddress,
      ...birthday,
      'fill:Their user ID=20000002',
      'fill:Note on the card=Books',
      'Picture of the passport…',
    ),
  ],
  // Paid with credits of the VIP card.
  'card.redeem': saves(['open:VipLoungeDetail', 'Show the code'], 'open:VipLoungeDetail', 'Redeem'),

  // Comes first, while the account has only one stake.
  'earn.repeat': saves(
    ['open:FMStakingDetailPage productId=103', 'Automatic re-staking', 'Stake again…=off'],
    'open:FMStakingDetailPage productId=103',
    'Automatic re-staking',
    'Stake again…',
  ),
  'earn.invest': [
    invests('201', 'FMDetailPage', 'Invest', 'fill:Amount=100'),
    invests('103', 'FMStakingDetailPage', 'Stake', 'fill:Amount=0.1'),
    spends(...earnPage('Savings'), 'Fixed term', 'For 7 days', 'Invest', 'fill:Amount=100'),
    invests('301', 'FSArbitrageV2Deposit', 'Invest', 'fill:Amount=100'),
    invests('402', 'BitfinexDepositPage', 'Invest', 'fill:Amount=100'),
    spends(...earnPage('Arbitrage'), 'Invest, First steps', 'fill:Amount=100'),
    spends(...earnPage('Arbitrage'), 'Invest, Own mix', 'fill:Amount=100'),
    spends(
      ...earnPage('Arbitrage'),
      'Invest, Own mix',
      'Your own choice',
      'Pick products',
      'BTC/USDT…',
      'Take 1 product',
      'fill:Amount=100',
    ),
    spends(...earnPage('Arbitrage'), 'Invest, Smart portfolio', 'fill:Amount=100'),
  ],
  'earn.redeem': [
    returns('open:FMDetailPage productId=201', 'Redeem', 'fill:Amount=100'),
    // Early redemption costs a fee.
    { ...returns('open:FMStakingDetailPage productId=103', 'Redeem', 'fill:Amount=0.1'), fees: 0.011 },
    returns('open:FSArbitrageV2Deposit productId=301', 'Redeem', 'fill:Amount=100'),
    // Profits are paid out with the investment.
    { ...returns(...earnPage('Arbitrage'), 'Redeem, Own mix', 'All'), fees: 0.02 },
    { ...returns(...earnPage('Arbitrage'), 'Redeem, Smart portfolio', 'All'), fees: 0.02 },
  ],
  'earn.claim': [
    returns('open:FMDetailPage productId=201', 'Collect profit'),
    returns('open:FMStakingDetailPage productId=103', 'Collect profit'),
  ],
  'earn.coupon': saves(
    ['open:FSABonusCouponCenterPage', 'BTC savings'],
    'open:FSABonusCouponCenterPage',
    'Use',
  ),
  'earn.borrow': returns('open:StructuredLendOrderPage', 'Take out a loan', 'fill:Put aside for it=0.02'),
  'earn.endLoan': [
    spends('open:StructuredLendOrderPage', 'Pay back early, …'),
    spends('open:StructuredLendOrderPage', 'Pay back'),
    returns('open:StructuredLendOrderPage', 'Collect…'),
  ],
  'earn.collectDual': [
    returns(...earnPage('Dual'), 'Running', 'Collect#2'),
    { ...returns(...earnPage('Dual'), 'Collect'), labels: ['Buy BTC at 58,600'] },
  ],
  'earn.redeemDual': returns(...earnPage('Dual'), 'Running', 'Leave early'),
  'earn.investDual': [
    spends('open:DualCoinFMProductList base=BTC quote=USDT', '66,800, Buy at…', 'fill:Investment=100'),
    keeps(...earnPage('Dual'), 'Try it with…', 'Buy BTC at …'),
    // A bot that doesn't invest again is a single investment.
    { steps: [...dualBot('0.01', 'Sell higher').steps, 'Invest again'], money: 'spends' },
  ],
  // Investments can be cancelled for ten seconds, until they are filled.
  'earn.cancelDual': keeps(
    'open:DualCoinFMProductList base=BTC quote=USDT',
    '66,800, Buy at…',
    'fill:Investment=100',
    'Next',
    'Invest…',
    ...earnPage('Dual'),
    'Running',
    'Cancel investment',
  ),
  'earn.manage': [
    spends('open:DualInvestDetailPage product_id=managed-btc', 'Invest', 'fill:Amount=100'),
    returns('open:DualInvestDetailPage product_id=managed-btc', 'Redeem', 'fill:Amount=50'),
    spends('open:DualEntrustDetailPage product_id=entrusted-btc', 'Invest', 'fill:Amount=0.01'),
  ],
  'earn.startDualBot': [
    dualBot('100'),
    dualBot('100', 'Distance'),
    dualBot('100', 'Range'),
    dualBot('0.01', 'Sell higher'),
    dualBot('0.01', 'Sell higher', 'Rate'),
    dualBot('100', 'Both in turns'),
    dualBot('100', 'Both in turns', 'Distance'),
    // Comes last, as the next flows need a bot whose settings can be changed.
    dualBot('100', 'Rate'),
  ],
  'earn.adjustDualBot': keeps(...dualBotMenu, 'Change settings', 'fill:Yearly rate to aim for=15'),
  'earn.endDualBot': inMenu,
  // Investments are filled after ten seconds.
  'earn.redeemDualBot': returns('wait:10000', ...dualBotMenu, 'Leave early'),
  'earn.transferDualBot': inMenu,

  'futures.openAccount': keeps(
    ...futuresPage,
    'Open account',
    // Answers of the quiz, which new accounts must pass.
    'About half…',
    'Continue',
    'The exchange closes it…',
    'Continue',
    'A payment between…',
  ),
  'futures.positionMode': [
    keeps(...futuresPage, 'Futures settings', 'Long and short'),
    keeps(...futuresPage, 'Futures settings', 'One-way'),
  ],
  'futures.applyForTrial': keeps('open:FuturesTrialFundPage', 'Ask for trial money'),
  'futures.redeemCoupon': keeps('open:FuturesTrialFundPage', 'Redeem'),
  // The following forms need isolated positions, as cross positions have no margin of their own.
  'futures.marginMode': keeps(...futuresPage, 'Margin mode: …', 'Isolated…'),
  'futures.create': [
    {
      ...positions(...futuresPage, 'fill:Amount (USDT)=500', 'Buy / long'),
      record: { type: 'MARKET', quantity: '0.007…' },
    },
    {
      ...positions(
        ...futuresPage,
        'Order type: …',
        'Limit',
        'fill:Price=60000',
        'fill:Amount (USDT)=500',
        'Take-profit / stop-loss#1',
        'fill:Take-profit=90000',
        'fill:Stop-loss=58000',
        'Buy / long',
      ),
      record: { type: 'LIMIT', quantity: '0.0083333' },
    },
  ],
  'futures.createSplit': {
    ...keeps(
      ...futuresPage,
      'Order type: …',
      'Split order…',
      'fill:Lowest price=50000',
      'fill:Highest price=55000',
      'fill:Number of orders=3',
      'fill:Amount of each (USDT)=200',
      'Buy / long',
    ),
    record: { price: '50000', quantity: '0.004' },
  },
  'futures.createTrigger': {
    ...keeps(
      ...futuresPage,
      'Order type: …',
      'Trigger…',
      'fill:Trigger price=60000',
      'fill:Amount (USDT)=500',
      'Buy / long',
    ),
    record: { quantity: '0.0083333' },
  },
  'futures.edit': keeps(...futuresPage, 'Orders (…', 'Limit (…', 'Edit, …', 'fill:Price=59000'),
  'futures.editTrigger': keeps(
    ...futuresPage,
    'Orders (…',
    'Trigger (…',
    'Edit, …',
    'fill:Trigger price=61000',
  ),
  'futures.exits': [
    // The second field with this label is the stop-loss.
    keeps(
      ...futuresPage,
      'Positions (…',
      'Profit / stop, …',
      'fill:Close at=90000',
      'fill:Close at#2=66000',
      'Set',
    ),
    keeps(...futuresPage, 'Positions (…', 'Trailing, …', 'fill:Callback=5000'),
    keeps(...futuresPage, 'Orders (…', 'Limit (…', 'Profit / stop, …', 'fill:Close at=90000', 'Set'),
  ],
  'futures.cancel': keeps(...futuresPage, 'Orders (…', 'Limit (…', 'Cancel, …'),
  'futures.cancelAll': keeps(...futuresPage, 'Orders (…', 'Limit (…', 'Cancel all'),
  'futures.cancelTrigger': keeps(...futuresPage, 'Orders (…', 'Trigger (…', 'Cancel, …'),
  'futures.cancelTrend': keeps(
    'switch:futures/line={"symbol":"BTC.PERP/USDT","price":"60000","amount":"0.01"}',
    ...futuresPage,
    'Orders (…',
    'Trend line (…',
    'Cancel, …',
  ),
  'futures.margin': spends(...futuresPage, 'Positions (…', 'Change the margin: …', 'fill:Amount=20'),
  'futures.leverage': keeps(...futuresPage, 'Leverage: …', '20x'),
  'futures.reverse': positions(...futuresPage, 'Positions (…', 'Reverse, …'),
  'futures.close': [
    positions(...futuresPage, 'Positions (…', 'Close, BTC…', 'fill:Amount to close=0.003'),
    positions(...futuresPage, 'Positions (…', 'Close, BTC…'),
  ],
  'futures.openOneClick': [
    spends(
      ...futuresPage,
      'Margin mode: …',
      'One-click…',
      'Got it',
      'Order type: …',
      'Limit…',
      'fill:Price=50000',
      'fill:Investment…=100',
      'Long',
    ),
    spends(...futuresPage, 'Order type: …', 'Market…', 'fill:Investment…=100', 'Long'),
  ],
  'futures.cancelOneClick': returns(...futuresPage, 'Cancel, …'),
  'futures.raiseOneClick': spends(...futuresPage, 'Add, …', 'fill:Investment=100'),
  'futures.exitsOneClick': keeps(
    ...futuresPage,
    'Profit / stop, …',
    'fill:Close at=90000',
    'fill:Close at#2=66000',
    'Set',
  ),
  'futures.partExit': keeps(...futuresPage, ...partExits, 'fill:Close at=95000', 'fill:Amount to close=0.01'),
  'futures.cancelPartExit': keeps(...futuresPage, ...partExits, 'Cancel order, …'),
  'futures.marginOneClick': spends(...futuresPage, 'More, …', 'Margin', 'fill:Amount=50'),
  // The money stays in the position until it is closed.
  'futures.lowerOneClick': positions(...futuresPage, 'Close, BTC…', 'fill:Amount to close=0.01'),
  'futures.reverseOneClick': positions(...futuresPage, 'More, …', 'Reverse'),
  'futures.reverseOneClickEnd': { reason: 'the first step of `futures.reverseOneClick`' },
  'futures.openReversed': untried(
    'offered if only the second order of a reversal fails: faults of the sandbox hit the first one, too',
  ),
  'futures.closeOneClick': cancels(...futuresPage, 'Close, BTC…'),
  // The limit can only be changed while the order is being filled.
  'futures.slippage': spends(
    ...futuresPage,
    'Choose a pair: …',
    'NAGO…',
    'Margin mode: …',
    'One-click…',
    'Order type: …',
    'One-click…',
    ...slowly,
    'fill:Investment…=1000',
    'Long',
    'Long · 1,000 USDT',
    'Change the limit…',
  ),
  // Practice money is only offered to accounts without any.
  'futures.applyForVirtual': cancels(
    'open:FutureAccountCoinTransfer coin=USDT',
    'Switch direction',
    'All',
    'Transfer …',
    ...futuresPage,
    'Practise',
  ),

  'onchain.claim': { ...returns('open:TrelmRebatePage', 'Collect'), labels: ['Ethereum'] },
  // Unfollows the trader.
  'onchain.follow': keeps(`open:WalletUserMainPage wallet_address=${trader}`, 'Following'),
  'onchain.manage': keeps('open:WalletCoinManagementPage', 'Show LINK'),
  // Comes last, as some of the coins arrive later.
  'onchain.operate': [
    {
      ...swaps('open:WalletAccountSwapPage'),
      values: { 'Amount to pay': '0.1' },
      // The network fee is paid in the same coin.
      fees: 0.02,
    },
    spends(
      'open:TrelmMain',
      'Send',
      'USDT',
      `fill:Address=0x${'a1'.repeat(20)}`,
      'fill:Amount=10',
      'Send',
      // The wallet has a stuck transaction.
      'Send all the same',
    ),
    spends(
      'open:TrelmMain',
      'Transfer',
      'From your wallet to the exchange',
      'USDT',
      'fill:Amount=10',
      'Move',
      'Send all the same',
    ),
    // The oldest transaction that waits, which is the last one on the page.
    { steps: ['open:TrelmMain', 'History', 'Waiting', 'Speed up'], isUnnamed: true },
  ],

  'spot.create': trades(
    ...spotPage,
    'Limit',
    'fill:Price=50000',
    'fill:Amount (BTC)=0.01',
    'Buy',
    'Buy {amount}',
  ),
  'spot.createStopLimit': {
    ...trades(
      ...spotPage,
      'Stop#1',
      'fill:Trigger price=60000',
      'fill:Price=59000',
      'fill:Amount (BTC)=0.01',
      'Buy',
      'Buy {amount}',
    ),
    record: { stop: '60000…', limit: '59000…' },
  },
  'spot.edit': { ...trades(...spotPage, 'Edit, …', 'fill:Price=55000'), isUnnamed: true },
  'spot.cancel': cancels(...spotPage, 'Cancel, …'),
  'spot.cancelStopLimit': cancels(...spotPage, 'Stop (…', 'Cancel, …'),
  'spot.createOneClick': [
    swaps(...spotPage, 'Market', 'fill:Amount (USDT)=100', 'Buy', 'Buy {amount}'),
    swaps(...spotPage, 'Sell', 'Market', 'fill:Amount (BTC)=0.01', 'Sell', 'Sell {amount}'),
    spends(
      ...spotPage,
      'BTC/USDT',
      'NAGO…',
      'Market',
      ...slowly,
      'fill:Amount (USDT)=10000',
      'Buy',
      'Buy {amount}',
    ),
  ],
  'spot.slippage': trades(...spotPage, 'Open…', 'Slippage, …', 'fill:Slippage limit=0.02'),
  'spot.cancelOneClick': cancels(...spotPage, 'Cancel, …'),
  'spot.sellLater': trades(
    'open:SnarlowMainPage screen=MEME_TRADE',
    'fill:You pay=100',
    'Buy …',
    'Buy …',
    // The sale follows after the purchase is filled.
    'wait:3000',
  ),
  'spot.quickTrade': trades(
    'open:SnarlowMainPage screen=MEME_TRADE',
    'Then sell at twice the price',
    'fill:You pay=100',
  ),

  'wallet.cancelWithdrawal': {
    ...returns('open:dwHistory', 'Withdrawals', 'Cancel, …'),
    labels: ['Cancel this withdrawal?'],
  },
  'wallet.move': { steps: ['open:FutureAccountCoinTransfer', 'fill:Amount=0.01'], money: 'moves' },
  'wallet.convert': swaps(...spotPage, 'Convert', 'fill:You give=100'),
  'wallet.convertSmall': { ...swaps('open:AssetSwap', 'DOGE…', 'LINK…'), labels: ['DOGE', 'LINK'] },
  'wallet.sell': swaps('open:MoveUSPage', 'Sell …'),
  'wallet.costPrice': keeps('open:SpotCoinJournalPage coin=BTC', 'Change', 'fill:USDT for 1 BTC=60000'),
  'wallet.saveAddress': {
    ...saves(
      ['open:AddressBookPage', 'Savings'],
      'open:AddressAddPage coin=USDT',
      `fill:Address=${withdrawalAddress}`,
      'fill:Name of this address=Savings',
    ),
    confirms: 'Address saved',
    // By default, the address isn't trusted.
    record: { is_white: false },
  },
  'wallet.export': {
    ...saves(['open:TransactionExportPage', 'Your file is being prepared'], 'open:TransactionExportPage'),
    confirms: 'Requested',
  },
  'wallet.announce': keeps('open:BankTransferPage', 'SEPA…', 'Continue', 'fill:Amount in EUR=100'),
  'wallet.applyForBank': keeps(
    'open:BankTransferPage',
    'Transfer from the US…',
    'Continue',
    'fill:First name=Ada',
    'fill:Last name=Lovelace',
    ...usualAddress,
    'My work',
    'Trade',
    'Identity document valid until',
    '2030',
    'January 2030',
    'January 1, 2030',
  ),
  'wallet.billing': keeps('open:FiatAddressPage owner=card', ...usualAddress),
  // Needs a billing address.
  'wallet.pay': returns(
    'open:QuickBuyCryptoManageCard',
    'Add a card',
    'Continue',
    // Submits the card provider's web page, which suggests a test card.
    'submitPage',
    'wait:5000',
    'open:QuickBuyCrypto',
    // Typed on the page's own keypad.
    '5',
    '0',
  ),
  'wallet.forgetCard': keeps('open:QuickBuyCryptoManageCard', 'Delete…'),
  // These come last, as some of their coins arrive later.
  'wallet.withdraw': [
    spends('open:withdraw coin=USDT', `fill:Address=${withdrawalAddress}`, 'fill:Amount=60.5'),
    spends('open:TrelmMain', 'Transfer', 'From the exchange into your wallet', 'fill:Amount=50'),
  ],
  'wallet.release': {
    isUnnamed: true,
    steps: [
      'switch:wallet/freeze={"coin":"USDT","amount":"20"}',
      'open:UnfreezeCenterPage',
      'Ask for a release',
      'My own wallet',
      'fill:Your answer=Savings',
    ],
  },

  'account.nickname': saves(
    ['open:UserCenterPage', 'Ada'],
    'open:UserCenterPage',
    'Demo, …',
    'fill:Nickname=Ada',
  ),
  'account.antiPhishing': {
    ...saves(['open:AntiPhishingPage', 'Calm2026'], 'open:AntiPhishingPage', 'fill:Your word=Calm2026'),
    confirms: 'Your e-mails will show this code from now on',
  },
  'account.password': {
    ...keeps(
      'open:ChangePasswordPage',
      `fill:Current password=${demoSignIn.password}`,
      'Continue',
      'fill:New password=Calmer2027',
    ),
    confirms: 'Your password is changed',
  },
  // Comes last, as all later verifications require its codes.
  'account.authenticator': { ...keeps('open:GoogleAuth'), confirms: 'Your authenticator is on' },
  'community.write': saves(
    ['open:PostsPage', 'Grids'],
    'open:ContentPostPage',
    'fill:Title (optional)=Grids',
    'fill:What have you learned?=A calm market is good for grids.',
  ),
  'community.delete': keeps('open:PostsPage', 'What to do with the text of…#1', 'Delete'),
  'community.comment': saves(
    ['open:IdeaDetailPage', 'Thank you.'],
    'open:IdeaDetailPage',
    'What do you think?',
    'fill:What do you think?=Thank you.',
  ),
  'community.profile': saves(
    ['open:KolPage kolUserId=10000001', 'I trade grids.'],
    'open:EditProfilePage',
    'fill:About you=I trade grids.',
  ),
  'community.subscribe': saves([strategy, 'Subscribed until…'], strategy, 'Subscribe'),
  'community.alert': saves([strategy, 'Alerts', 'Alerts for BTC=off'], strategy, 'Alerts', 'Alerts for BTC'),
  'community.notify': [
    saves([expert, 'Notifications: some', 'New posts=off'], expert, 'Notifications: some', 'New posts'),
    saves(
      ['open:NotificationCenterSettingPage', 'Futures=off'],
      'open:NotificationCenterSettingPage',
      'Futures',
    ),
  ],
  'community.unfollow': saves([expert, 'Follow'], expert, 'Following'),
  'community.follow': saves([expert, 'Following'], expert, 'Follow'),
  'home.collectCoupon': keeps('open:main', 'Collect'),
  'home.shortcuts': saves(
    ['open:ShortcutsPage', 'Arrange', 'Add Meme coins'],
    'open:ShortcutsPage',
    'Arrange',
    'Remove Meme coins',
  ),
  'market.remind': {
    ...saves(
      ['open:ReminderAllListPage', 'Price rises to 80,000 USDT'],
      'open:ReminderCreatePage pair=BTC/USDT',
      'fill:The price rises to=80000',
    ),
    record: { base: 'BTC', quote: 'USDT', type: 'price_above', repeat: false },
  },
  'market.forget': saves(
    ['open:ReminderAllListPage', 'You have no reminders yet.'],
    'open:ReminderAllListPage',
    'Delete: …',
  ),
  'rewards.sendPacket': spends('open:RedPacketCreation', 'fill:Number of shares=5', 'fill:Amount in all=50'),
  // The amount is random, and only shown afterwards.
  'rewards.openPacket': {
    ...returns('open:RedPacket', 'fill:Code of the packet=HAPPYNEWYEAR', 'See the packet', 'Open'),
    isUnnamed: true,
  },
  'rewards.createCode': keeps(links, 'Create a link'),
  'rewards.changeCode': [
    // The new link is the second one without a name.
    saves([links, 'For my readers'], links, 'Link without a name…#2', 'fill:Name of the link=For my readers'),
    keeps(links, 'Make default#1'),
  ],
  'rewards.register': saves([...firstGrid, 'Collect'], ...firstGrid),
  'rewards.collect': saves(
    ['open:GridV4FuturesBonusDetailsPage', '30 USDT', 'Your bonus is ready'],
    'open:GridV4FuturesBonusDetailsPage',
    '30 USDT',
  ),
};
