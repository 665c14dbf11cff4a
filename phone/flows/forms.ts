import type { FormKey } from '../../src/bot/screens/create/botKinds';
import type { ChangeKind as Kind } from '../../src/change/recovery/changeKinds';
import type { Flow } from './complete';

// The forms that move money or change something, by the kind of change that they end with. A new kind of change or bot doesn't
// compile until its form is here. Flows of an area share a phone, and run in this order.

type Form = Exclude<Kind, 'bot.create'> | `bot.create/${FormKey}`;

type Steps = Flow['steps'];
type OneFlow = Omit<Flow, 'change'>;
/** Several flows, or why there is none. */
export type Entry = OneFlow | readonly OneFlow[] | { reason: string };
const spends = (...steps: Steps): OneFlow => ({ steps, money: 'spends' });
const returns = (...steps: Steps): OneFlow => ({ steps, money: 'returns' });
const keeps = (...steps: Steps): OneFlow => ({ steps, money: 'keeps' });
/** Gives back what an order has locked. */
const cancels = (...steps: Steps): OneFlow => ({ steps, money: 'returns', isUnnamed: true });
const trades = (...steps: Steps): OneFlow => ({ steps });

/** Only fees and profits move: the margin stays where it is. */
const positions = (...steps: Steps): OneFlow => ({ steps, isUnnamed: true });

/** The network's fee comes on top of the amount. */
const transacts = (...steps: Steps): OneFlow => ({ steps, money: 'spends', isUnnamed: true });

/** Tried with each kind of bot, by `changeBots`. */
const inMenu = { reason: 'in the menus of running bots' };
const untried = (reason: string) => ({ reason });

const newBot = (key: FormKey, ...steps: Steps) => spends(`open:CreateBotDetails botType=${key}`, ...steps);
const range = ['fill:Lowest price=60000', 'fill:Highest price=75000', 'fill:Number of grids=10'];

const spotPage = ['open:main', 'Trade', 'Spot'];
const futuresPage = ['open:main', 'Trade', 'Futures'];
/** The demo user follows this wallet. */
const trader = '0xe21775153acd692d3c245a6bb7c05e62a3821d29';
const usualAddress = ['fill:City=Dublin', 'fill:Street and number=Quay 1', 'fill:Postal code=D01 X2X2'];
/** With such a limit, an order fills slowly if its pair has a thin order book. */
const slowly = ['Slippage limit…', 'fill:Slippage limit=0.01', 'Save'];
const partExits = ['More, …', 'Take-profit / stop-loss of parts'];

export const forms: Readonly<Record<Form, Entry>> = {
  'bot.create/grid_v5': newBot('grid_v5', 'fill:Investment=500'),
  'bot.create/btcUsdt': newBot('btcUsdt', 'fill:Investment=500'),
  'bot.create/ethUsdt': newBot('ethUsdt', 'fill:Investment=500'),
  'bot.create/ethBtc': newBot('ethBtc', 'fill:Investment=0.06'),
  'bot.create/ig': newBot('ig', 'fill:Investment=500'),
  'bot.create/gridShort': newBot('gridShort', 'fill:Investment=0.02'),
  'bot.create/gridLoan': newBot('gridLoan', ...range, 'fill:Investment=0.02'),
  'bot.create/gridLeverage': newBot('gridLeverage', ...range, 'fill:Investment=500'),
  'bot.create/future_grid_v4': newBot('future_grid_v4', 'fill:Investment=500'),
  'bot.create/LOAN_GRID': newBot('LOAN_GRID', 'fill:Investment=0.02'),
  'bot.create/LEVERAGE_GRID': newBot('LEVERAGE_GRID', 'fill:Investment=0.02'),
  'bot.create/HEDGING_GRID': newBot('HEDGING_GRID', 'fill:Investment=0.02'),
  'bot.create/FuturesMoonGrid': newBot('FuturesMoonGrid', 'fill:Investment=500'),
  'bot.create/FuturesMoonGridForEB': newBot('FuturesMoonGridForEB', 'fill:Investment=0.03'),
  'bot.create/BONUS_GRID': keeps('open:G4FBonusAiCreateOrder'),
  'bot.create/RISK_LESS_GRID': untried('the sandbox runs no such activity'),
  'bot.create/RISK_LESS_HEDGE': untried('the sandbox runs no such activity'),
  'bot.create/RANKED_GRID': spends('open:GridRatioRankGridV4Page', 'fill:Investment=500'),
  'bot.create/RANKED_FUTURES_GRID': untried('no page of the sandbox leads there by an address'),
  'bot.create/future_hedge_grid': newBot(
    'future_hedge_grid',
    'Long grid…',
    'fill:Investment…=500',
    'Add this grid',
  ),
  'bot.create/martingale_single': newBot('martingale_single', 'fill:Investment=900'),
  'bot.create/martingale_multi': newBot('martingale_multi', 'fill:Investment=500'),
  'bot.create/martingale_smart_trade': newBot('martingale_smart_trade', 'fill:Investment=1200'),
  'bot.create/futures_martingale': newBot('futures_martingale', 'fill:Investment=500'),
  'bot.create/smart_rebalance_multi_coins': newBot('smart_rebalance_multi_coins', 'fill:Investment=500'),
  'bot.create/smart_rebalance_double_coins': newBot('smart_rebalance_double_coins', 'fill:Investment=500'),
  'bot.create/fsa': newBot('fsa', 'fill:Investment=500'),
  'bot.create/cm_fsa': newBot('cm_fsa', 'fill:Investment=500'),
  'bot.create/smartTrade': newBot('smartTrade', 'fill:Purchase price=60000', 'fill:Amount=0.01'),
  'bot.create/trailingBuy': {
    ...newBot(
      'trailingBuy',
      'fill:Trigger price=65000',
      'fill:Distance from the turning point=2',
      'fill:Amount=0.01',
    ),
    // The exchange also locks what the price may rise by.
    isUnnamed: true,
  },
  'bot.create/trailingSell': newBot(
    'trailingSell',
    'fill:Trigger price=70000',
    'fill:Distance from the turning point=2',
    'fill:Amount=0.01',
  ),
  'bot.create/stopLimit': newBot(
    'stopLimit',
    'fill:Trigger price=65000',
    'fill:Order price=64000',
    'fill:Amount=0.01',
  ),
  'bot.create/trailingStop': newBot(
    'trailingStop',
    'fill:Purchase price=65000',
    'fill:Distance from the turning point=2',
    'fill:Amount=0.01',
  ),
  'bot.create/smart_copy': { reason: 'copied from a published bot' },
  'bot.create/aip': newBot('aip', 'fill:Each purchase=50'),
  'bot.create/enhanced_aip': newBot('enhanced_aip', 'fill:Each purchase=50'),
  'bot.create/twap': newBot('twap', 'fill:Each part buys for=20'),

  'bot.append': inMenu,
  'bot.basket': inMenu,
  'bot.cardFields': untried('changes only what a card shows'),
  'bot.change': inMenu,
  'bot.close': inMenu,
  'bot.dissolveGroup': untried('needs a group'),
  'bot.extract': untried('no page uses it'),
  'bot.group': untried('not covered yet'),
  'bot.moderate': untried('for moderators'),
  'bot.publish': untried('not covered yet'),
  'bot.report': untried('not covered yet'),
  'bot.say': untried('not covered yet'),
  'bot.set': inMenu,

  'card.moveIn': spends('open:PayCardTransfer card_id=7000101', 'fill:Amount=50'),
  'card.moveOut': returns('open:PayCardTransfer card_id=7000101', 'Switch direction', 'fill:Amount=20'),
  'card.setLimits': keeps('open:PayCardSpendingLimit card_id=7000101', 'fill:Per day=900'),
  'card.setAutoTransfer': keeps('open:PayCardAutoTransfer card_id=7000101'),
  'card.setStatus': keeps('open:PayCardManage card_id=7000101', 'Freeze'),
  'card.setVerifyMethod': untried('not covered yet'),
  'card.setVoucher': untried('not covered yet'),
  'card.setAddress': untried('not covered yet'),
  'card.changeDelivery': untried('needs a card on its way'),
  'card.decide': untried('the request of the sandbox expires before the phone has started'),
  'card.order': untried('needs documents'),
  'card.redeem': untried('not covered yet'),

  'earn.invest': [
    spends('open:FMDetailPage productId=201', 'Invest', 'fill:Amount=100'),
    spends('open:FMStakingDetailPage productId=103', 'Stake', 'fill:Amount=0.1'),
    spends('open:FSArbitrageV2Deposit productId=301', 'Invest', 'fill:Amount=100'),
    spends('open:BitfinexDepositPage productId=402', 'Invest', 'fill:Amount=100'),
  ],
  'earn.redeem': [
    returns('open:FMDetailPage productId=201', 'Redeem', 'fill:Amount=100'),
    returns('open:FMStakingDetailPage productId=103', 'Redeem', 'fill:Amount=0.1'),
    returns('open:FSArbitrageV2Deposit productId=301', 'Redeem', 'fill:Amount=100'),
  ],
  'earn.claim': returns('open:FMDetailPage productId=201', 'Collect profit'),
  'earn.coupon': keeps('open:FSABonusCouponCenterPage', 'Use'),
  'earn.repeat': untried('not covered yet'),
  'earn.borrow': returns('open:StructuredLendOrderPage', 'Take out a loan', 'fill:Put aside for it=0.02'),
  'earn.endLoan': spends('open:StructuredLendOrderPage', 'Pay back early, …'),
  'earn.investDual': spends(
    'open:DualCoinFMProductList base=BTC quote=USDT',
    '66,800, Buy at…',
    'fill:Investment=100',
  ),
  'earn.cancelDual': untried('not covered yet'),
  'earn.collectDual': untried('not covered yet'),
  'earn.redeemDual': untried('not covered yet'),
  'earn.manage': spends('open:DualInvestDetailPage product_id=managed-btc', 'Invest', 'fill:Amount=100'),
  'earn.startDualBot': spends(
    'open:DualStrategyPage kind=price base=BTC quote=USDT',
    'Next',
    'fill:Investment=100',
  ),
  'earn.adjustDualBot': inMenu,
  'earn.endDualBot': inMenu,
  'earn.redeemDualBot': inMenu,
  'earn.transferDualBot': inMenu,

  'futures.openAccount': keeps(
    ...futuresPage,
    'Open account',
    'About half…',
    'Continue',
    'When its losses…',
    'Continue',
    'What buyers…',
  ),
  'futures.positionMode': [
    keeps(...futuresPage, 'Futures settings', 'Long and short'),
    keeps(...futuresPage, 'Futures settings', 'One-way'),
  ],
  'futures.applyForTrial': keeps('open:FuturesTrialFundPage', 'Ask for trial money'),
  'futures.redeemCoupon': keeps('open:FuturesTrialFundPage', 'Redeem'),
  // The following forms use isolated positions, as the margin of cross positions can't be changed.
  'futures.marginMode': keeps(...futuresPage, 'Margin mode: …', 'Isolated…'),
  'futures.create': [
    positions(...futuresPage, 'fill:Amount (USDT)=500', 'Buy / long'),
    positions(
      ...futuresPage,
      'Order type: …',
      'Limit',
      'fill:Price=60000',
      'fill:Amount (USDT)=500',
      'Buy / long',
    ),
  ],
  'futures.createSplit': keeps(
    ...futuresPage,
    'Order type: …',
    'Split order…',
    'fill:Lowest price=50000',
    'fill:Highest price=55000',
    'fill:Number of orders=3',
    'fill:Amount of each (USDT)=200',
    'Buy / long',
  ),
  'futures.createTrigger': keeps(
    ...futuresPage,
    'Order type: …',
    'Trigger…',
    'fill:Trigger price=60000',
    'fill:Amount (USDT)=500',
    'Buy / long',
  ),
  'futures.edit': keeps(...futuresPage, 'Orders (…', 'Limit (…', 'Edit, …', 'fill:Price=51000'),
  'futures.editTrigger': keeps(
    ...futuresPage,
    'Orders (…',
    'Trigger (…',
    'Edit, …',
    'fill:Trigger price=61000',
  ),
  'futures.exits': [
    keeps(...futuresPage, 'Positions (…', 'Profit / stop, …', 'fill:Close at=90000', 'Set'),
    keeps(...futuresPage, 'Positions (…', 'Trailing, …', 'fill:Callback=5000'),
    keeps(...futuresPage, 'Orders (…', 'Limit (…', 'Profit / stop, …', 'fill:Close at=90000', 'Set'),
  ],
  'futures.cancel': keeps(...futuresPage, 'Orders (…', 'Limit (…', 'Cancel, …'),
  'futures.cancelAll': keeps(...futuresPage, 'Orders (…', 'Limit (…', 'Cancel all'),
  'futures.cancelTrigger': keeps(...futuresPage, 'Orders (…', 'Trigger (…', 'Cancel, …'),
  'futures.cancelTrend': keeps(
    'sandbox:futures/line symbol=BTC.PERP/USDT price=60000 amount=0.01',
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
  'futures.exitsOneClick': keeps(...futuresPage, 'Profit / stop, …', 'fill:Close at=90000', 'Set'),
  'futures.partExit': keeps(...futuresPage, ...partExits, 'fill:Close at=95000', 'fill:Amount to close=0.01'),
  'futures.cancelPartExit': keeps(...futuresPage, ...partExits, 'Cancel order, …'),
  'futures.marginOneClick': spends(...futuresPage, 'More, …', 'Margin', 'fill:Amount=50'),
  // The money stays in the position until its end.
  'futures.lowerOneClick': positions(...futuresPage, 'Close, BTC…', 'fill:Amount to close=0.01'),
  'futures.reverseOneClick': positions(...futuresPage, 'More, …', 'Reverse'),
  'futures.reverseOneClickEnd': { reason: 'the first step of `futures.reverseOneClick`' },
  'futures.openReversed': untried(
    'offered if only the second order of a reversal fails: faults of the sandbox hit the first one, too',
  ),
  'futures.closeOneClick': cancels(...futuresPage, 'Close, BTC…'),
  // The limit can be changed while the order is being filled.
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
  // Practice money is offered while there is no other in the account.
  'futures.applyForVirtual': cancels(
    'open:FutureAccountCoinTransfer coin=USDT',
    'Switch direction',
    'All',
    'Transfer …',
    ...futuresPage,
    'Practise',
  ),

  'onchain.claim': returns('open:TrelmRebatePage', 'Collect'),
  'onchain.follow': keeps(`open:WalletUserMainPage wallet_address=${trader}`, 'Following'),
  'onchain.manage': keeps('open:WalletCoinManagementPage', 'Show LINK'),
  // Last, as some of their coins arrive later.
  'onchain.operate': [
    // Before the first of them, the device gets a key to confirm them.
    {
      ...transacts('open:WalletAccountSwapPage', 'Turn on', "Use this device's passcode"),
      values: { 'Amount to pay': '0.1' },
    },
    transacts(
      'open:TrelmMain',
      'Send',
      'USDT',
      `fill:Address=0x${'a1'.repeat(20)}`,
      'fill:Amount=10',
      'Send',
      // The wallet has a transaction that is stuck.
      'Send all the same',
    ),
    transacts(
      'open:TrelmMain',
      'Transfer',
      'From your wallet to the exchange',
      'USDT',
      'fill:Amount=10',
      'Move',
      'Send all the same',
    ),
  ],

  'spot.create': trades(
    ...spotPage,
    'Limit',
    'fill:Price=50000',
    'fill:Amount (BTC)=0.01',
    'Buy',
    'Buy {amount}',
  ),
  'spot.createStopLimit': trades(
    ...spotPage,
    'Stop#1',
    'fill:Trigger price=60000',
    'fill:Price=59000',
    'fill:Amount (BTC)=0.01',
    'Buy',
    'Buy {amount}',
  ),
  'spot.edit': { ...trades(...spotPage, 'Edit, …', 'fill:Price=55000'), isUnnamed: true },
  'spot.cancel': cancels(...spotPage, 'Cancel, …'),
  'spot.cancelStopLimit': cancels(...spotPage, 'Stop (…', 'Cancel, …'),
  'spot.createOneClick': [
    trades(...spotPage, 'Market', 'fill:Amount (USDT)=100', 'Buy', 'Buy {amount}'),
    trades(...spotPage, 'Sell', 'Market', 'fill:Amount (BTC)=0.01', 'Sell', 'Sell {amount}'),
    spends(
      ...spotPage,
      'BTC/USDT',
      'NAGO…',
      'Market',
      ...slowly,
      'fill:Amount (USDT)=5000',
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
    // The sale follows once the purchase is filled.
    'wait:3000',
  ),
  'spot.quickTrade': trades(
    'open:SnarlowMainPage screen=MEME_TRADE',
    'Then sell at twice the price',
    'fill:You pay=100',
  ),

  'wallet.cancelWithdrawal': returns('open:dwHistory', 'Withdrawals', 'Cancel, …'),
  'wallet.move': keeps('open:FutureAccountCoinTransfer', 'fill:Amount=0.01'),
  'wallet.convert': trades(...spotPage, 'Convert', 'fill:You give=100'),
  'wallet.convertSmall': trades('open:AssetSwap', 'DOGE…', 'LINK…'),
  'wallet.sell': trades('open:MoveUSPage', 'Sell …'),
  'wallet.costPrice': keeps('open:SpotCoinJournalPage coin=BTC', 'Change', 'fill:USDT for 1 BTC=60000'),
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
  // Needs the billing address.
  'wallet.pay': returns(
    'open:QuickBuyCryptoManageCard',
    'Add a card',
    'Continue',
    'submitPage',
    'wait:5000',
    'open:QuickBuyCrypto',
    '5',
    '0',
  ),
  'wallet.forgetCard': keeps('open:QuickBuyCryptoManageCard', 'Delete…'),
  // The last two, as some of their coins arrive later.
  'wallet.withdraw': [
    spends('open:withdraw coin=USDT', 'fill:Address=TNXd4YC1QahapTWMfq3CdWshtXC7in5kKT', 'fill:Amount=60.5'),
    spends('open:TrelmMain', 'Transfer', 'From the exchange into your wallet', 'fill:Amount=50'),
  ],
  'wallet.release': {
    isUnnamed: true,
    steps: [
      'sandbox:wallet/freeze coin=USDT amount=20',
      'open:UnfreezeCenterPage',
      'Ask for a release',
      'My own wallet',
      'fill:Your answer=Savings',
    ],
  },

  'account.nickname': untried('not covered yet'),
  'community.write': keeps(
    'open:ContentPostPage',
    'fill:Title (optional)=Grids',
    'fill:What have you learned?=A calm market is good for grids.',
  ),
  'community.profile': keeps('open:EditProfilePage', 'fill:About you=I trade grids.'),
  'community.alert': untried('not covered yet'),
  'community.comment': untried('not covered yet'),
  'community.delete': untried('not covered yet'),
  'community.follow': untried('not covered yet'),
  'community.notify': untried('not covered yet'),
  'community.subscribe': untried('not covered yet'),
  'community.unfollow': untried('not covered yet'),
  'home.collectCoupon': untried('not covered yet'),
  'home.shortcuts': untried('not covered yet'),
  'market.remind': keeps('open:ReminderCreatePage pair=BTC/USDT', 'fill:The price rises to=80000'),
  'market.forget': untried('not covered yet'),
  'rewards.sendPacket': spends('open:RedPacketCreation', 'fill:Number of packets=5', 'fill:Amount in all=50'),
  'rewards.openPacket': untried('not covered yet'),
  'rewards.createCode': keeps('open:InvitationLinkListPage', 'Create a link'),
  'rewards.changeCode': untried('not covered yet'),
  'rewards.collect': untried('not covered yet'),
  'rewards.register': untried('not covered yet'),
};
