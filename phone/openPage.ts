/*
 * Turns a page name, as given on the command line or by a tour, into the `open` call of the phone.
 * Parameters written after the name win; otherwise a table is built from the sandbox's exchange,
 * and pages that it lacks get a common set of parameters. Bot ids are looked up in the exchange's
 * holdings at each call, so nothing here has to be updated when they change. The names that
 * `pageVariants` lists for bots have the form of the table's keys, so they can be passed to
 * `openPage` unchanged.
 */
import { demoUserId } from '../sandbox/core/demoAccount';
import { day } from '../sandbox/core/spans';
import type { Exchange } from '../sandbox/exchange/exchange';
import type { RouteParams } from '../src/base/route/params';
import type { Phone } from './phone';

// Opens pages with parameters that exist in the sandbox.

const pair = { pair: 'BTC/USDT' };
const card = { card_id: '7000101' };
// The contract of USDT.
const token = { token_address: '0xdac17f958d2ee523a2206206994597c13d831ec7' };
const trader = { wallet_address: '0xe21775153acd692d3c245a6bb7c05e62a3821d29' };
/**
 * Used both as the owner of the shared bots and as the user whose `KolPage` opens, so the sandbox
 * has to know this id in both roles.
 */
const leader = 'leader1';
const packet = { redPacketToken: 'THANKSTEAM22' };

/** Finds bots by type, as their ids change whenever the sandbox gets another one. */
const botsIn = ({ holdings }: Exchange) => {
  // Only an explicit `false` excludes a holding; one without `isBot` counts as a bot.
  const own = holdings.of(demoUserId).filter(({ kind }) => kind.isBot !== false);
  const shared = holdings.of(leader);
  // If several bots have the same type, the first one in the holdings is taken.
  const find = (among: typeof own, type: string) => {
    const found = among.find(({ kind }) => kind.type === type);
    // The table in `paramsIn` looks up all its bots at once, so one missing type stops even pages
    // that need no bot, unless their parameters are given by hand.
    if (!found) throw new Error(`The sandbox has no ${type}`);
    return found.id;
  };
  return {
    kinds: [...new Set(own.map(({ kind }) => kind.type))],
    // The page gets the type along with the id, under other names than for shared bots.
    own: (orderType: string) => ({ orderId: find(own, orderType), orderType }),
    shared: (hmOrderType: string) => ({ hmOrderId: find(shared, hmOrderType), hmOrderType }),
  };
};

/** Page of all bots. Its content depends on the type of the bot. */
const botPage = 'gridProDetail';

const paramsIn = (exchange: Exchange) => {
  const { kinds, own, shared } = botsIn(exchange);
  // Pages that aren't listed get the parameters in `usual`.
  const pages = {
    AccountBindPage: { bindType: 'phone_number' },
    webview: { url: 'http://exchange.test/webHost' },

    CoinMarket: pair,
    CombinedMarket: pair,
    MarketLandscapePage: pair,
    FundingRatePage: pair,
    CoinMarketPushPage: { base: 'BTC', quote: 'USDT' },
    ReminderCreatePage: pair,

    SpotCoinOverView: { coin: 'BTC' },
    SpotCoinJournalPage: { coin: 'BTC' },
    SpotCoinPriceChangePage: { coin: 'BTC' },
    FrozenBalancePage: { coin: 'USDT' },
    DepositInfoDisplayPage: { currentCoinName: 'BTC' },
    withdraw: { coin: 'USDT' },
    FiatAddressPage: { owner: 'card' },

    SimpleFutureDetail: own('futures_smart_trade'),
    gridV4FuturesDetail: own('future_grid_v4'),
    SmartRebalanceDetail: own('smart_rebalance'),
    AutoCopyBotOrderDetail: own('copy_bot'),
    EnhancedAipOrderDetail: own('enhanced_aip'),
    GridPositionChangeRecordPage: own('future_grid_v4'),
    GridOrderStuckReportPage: own('grid_v5'),
    GridOrderShareSettings: own('grid_v5'),
    SFOrderShareSettings: own('futures_smart_trade'),
    ShareToHomeFind: own('grid_v5'),
    BotFeedDetail: shared('grid_v5'),
    CopyBotPage: shared('grid_v5'),
    GridRatioRankGridV4Page: shared('grid_v5'),
    CreateBotDetails: { botType: 'grid_v5' },

    FMDetailPage: { productId: '201' },
    FMStakingDetailPage: { productId: '103' },
    FMProfitRecordDetailPage: {
      tag: 'fmFlexible',
      productId: '201',
      timestamp: String(exchange.events.now() - day),
    },
    FSArbitrageV2Deposit: { productId: '301' },
    BitfinexDepositPage: { productId: '402' },
    FSAResultPage: { productId: '301', amount: '100' },
    DualInvestDetailPage: { product_id: 'managed-btc' },
    DualEntrustDetailPage: { product_id: 'entrusted-btc' },

    PayCardDetails: card,
    PayCardManage: card,
    PayCardInterestsMore: card,
    PayCardCreateStepOne: { card_type: 'NORMAL' },
    PayCardTransfer: card,
    PayCardTransferHistory: card,
    PayCardAutoTransfer: card,
    PayCardSpendingLimit: card,
    PayCardTransactions: card,
    PayCardPin: card,
    PayCardPhoneWallet: card,
    PayCardFinancialList: card,
    PayCardRebateRecords: card,

    WalletAccountRiskPage: token,
    WalletCoinDetailPage: token,
    WalletUserMainPage: trader,

    KolPage: { kolUserId: leader },
    IdeaDetailPage: { type: 'kol_content_info', contentId: 'post1' },
    CopyTradeStrategyDetail: { strategyId: '1' },
    StrategyChooseCoin: { strategyId: '1' },
    RedPacketDetail: packet,
    RedPacketCreateResult: packet,
  } satisfies { [Name in keyof RouteParams]?: Partial<RouteParams[Name]> };
  // Adds a key for each type that the demo user holds, such as "gridProDetail grid_v5", with the
  // id of that bot.
  return { ...Object.fromEntries(kinds.map((kind) => [`${botPage} ${kind}`, own(kind)])), ...pages };
};

/** Parameters of all other pages. */
const usual = { coin: 'BTC', pair: 'BTC/USDT', base: 'BTC', quote: 'USDT' };

/**
 * Opens a page by its name, as in "Deposit" or "gridProDetail grid_v5"; parameters can follow it, as in
 * "CreateBotDetails botType=grid_v5".
 */
export const openPage = (phone: Phone, page: string) => {
  const [name = '', ...given] = page.split(' ');
  // One "=" is enough to skip the table: the given parameters aren't merged with the usual ones,
  // and their values stay strings.
  if (given.some((one) => one.includes('=')))
    return phone.call('open', name, Object.fromEntries(given.map((one) => one.split('='))));
  // Looks up the whole text, including a bot's type. "gridProDetail" alone isn't a key and gets
  // `usual`.
  const params = new Map<string, object>(Object.entries(paramsIn(phone.sandbox.exchange()))).get(page);
  // Cuts the type off again, as the app only knows the page's name: "gridProDetail grid_v5" opens
  // "gridProDetail".
  return phone.call('open', page.replace(/ .*/, ''), params ?? usual);
};

/** Lists each page once, and the page of bots once for each type. */
export const pageVariants = (exchange: Exchange, pages: string[]) => [
  ...pages.filter((page) => page !== botPage),
  ...botsIn(exchange).kinds.map((kind) => `${botPage} ${kind}`),
];
