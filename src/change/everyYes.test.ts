/*
 * Reads the source text under `src` and compares it with the lists below, without running the code
 * that it reads. A sender is written as the path and name of a function, such as
 * `bot/change/adjust/adjustSpotGrid adjustSpotGrid`, and is found by patterns in the text. The
 * first test makes the lists match the callers of `change` and of the roads exactly; the others
 * start from the lists or from the code, and check that each claim has its counterpart. A function
 * that is renamed or moved therefore has to be changed in each list and table that holds it.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

// A yes is a yes to what was shown, also where the price has moved while its user was reading. Whatever sends something is named
// here once, as the folder, its file and its function: by the case that moves the price under its sheet, or by why none has to.

/** They lead others to the road: who calls them is named in their place. */
const roads = [
  'bot/change/changeBot changeBot',
  'bot/change/changePrices changePrices',
  'bot/change/changeSetting changeSetting',
  'earn/dual/bot/changeDualBot changeBot',
  'earn/dual/bot/changeDualBot changeSetting',
  'earn/money/changeEarn changeEarn',
  'order/submit/submitOrder submitOrder',
  // Their kinds are tables, and so are their callers' choices.
  'card/changeCard changeCard',
  'onchain/screens/operations/runOperation runOperation',
];

/** The case of a `yesMeansThis.test` in the same area. */
const tried: Record<string, string> = {
  'bot/change/adjust/adjustFuturesGrid adjustGrid': 'addition',
  'bot/change/adjust/adjustSpotGrid adjustSpotGrid': 'other range',
  'bot/change/basket/changeBasket changeBasket': 'other shares of a basket',
  'bot/change/close/closeRequest cancelSingleOrder': 'a bot that is closed',
  'bot/change/close/sellNow sellNow': 'coins that are sold at once',
  'bot/change/leverage/changeLeverage changeLeverage': 'another leverage',
  'bot/change/money/reinvest commitReinvestment': 'profit that is invested',
  'bot/change/position/closePosition closePosition': 'the position of a signal that has ended',
  'bot/change/position/reduce reducePosition': 'reduction',
  'bot/change/start/openRound openRound': 'no round is opened for later',
  'bot/change/start/quicken quickenGrid': 'a grid that begins in spite of the price',
  'bot/change/start/startFuturesGrid changeTriggerPrice': 'another trigger',
  'bot/change/start/startFuturesGrid startNow': 'a start without its trigger',
  'bot/change/stops/copyStops changeCopyStop': 'the take-profit of a copy',
  'bot/change/stops/futuresGridStops changeStop': 'the stop-loss of a futures grid',
  'bot/change/stops/hedgeStops changeHedgeStop': 'the stop-loss of a hedge',
  'bot/change/stops/percentStops changePercentStop': 'the stop-loss of a basket',
  'bot/change/stops/spotGridStops changeGridStop': 'the stop-loss of a spot grid',
  'bot/create/startBot startBot': 'a grid beyond its own stop',
  'bot/screens/change/position/appendLeg appendLeg': 'the second grid of a hedge',
  'earn/dual/bot/changeDualBot redeemDualBot': 'a dual bot that is left',
  'earn/dual/managed/changeManaged changeManaged': 'a managed investment',
  'earn/dual/orders/investDual investDual': 'a dual investment',
  'earn/dual/orders/redeemEarly redeemEarly': 'who leaves for less is asked each time',
  'earn/dual/strategies/startDualBot startDualBot': 'a dual bot',
  'earn/lending/changeLoan changeLoan': 'a loan that is paid back',
  'earn/lending/takeLoan takeLoan': 'a new loan',
  'earn/money/invest invest': 'money goes into a product',
  'earn/money/redeem redeem': 'money leaves at the price that was shown',
  'futures/open/oneClick/addToOneClick addToOneClick': 'more money for a one-click position',
  'futures/open/byHand/createFutureOrder createFutureOrder': 'a purchase at the market',
  'futures/open/byHand/gridOrders batchCreateCustomOrders': 'a split order',
  'futures/open/oneClick/openOneClick openOneClick': 'at the market, with a stop-loss',
  'futures/reverse/reverseByHand reverseWithRequest': 'that is turned round',
  'futures/screens/open/byHand/placeTriggerOrder placeTriggerOrder': 'a trigger below the price',
  'futures/orders/editOrder editOrder': 'an order with another price',
  'futures/screens/reverse/useReversePositionAction useReversePositionAction': 'that is turned round',
  'onchain/screens/swap/SwapButton SwapButton': 'a swap on its page',
  'onchain/screens/swap/quickSwap offer': 'a swap with one tap',
  'spot/screens/page/submitOneClickOrder submitOneClickOrder': 'a purchase with one click',
  'spot/screens/page/submitSpotOrder submitSpotOrder': 'a purchase at the market',
  'spot/screens/page/submitSpotOrder submitStopLimit': 'a stop-loss',
  'spot/screens/quickTrade/submitQuickTrade submitQuickTrade': 'a meme coin that is bought',
  'wallet/moveToUS/sellCoins sellCoins': 'coins that stay behind',
  'wallet/screens/cardPurchase/payForCoins payForCoins': 'paying by card',
  'wallet/swap/conversion convertCoin': 'a conversion',
  'wallet/swap/conversion convertSmallBalances': 'small balances',
};

/** Of those, the cases that hang on no price that the app knows: their yes holds without one. */
const sentAtAnyPrice = new Set([
  // Who gets out never waits.
  'a bot that is closed',
  'coins that are sold at once',
  'the position of a signal that has ended',
  'a dual bot that is left',
  'who leaves for less is asked each time',
  'money leaves at the price that was shown',
  // The servers judge it at their own price, or are told the worst one that its user takes.
  'another leverage',
  'a swap on its page',
  'a swap with one tap',
  // What is agreed on is an amount, a share or a rate.
  'other shares of a basket',
  'a loan that is paid back',
  'a dual investment',
  'a dual bot',
  'a managed investment',
  'money goes into a product',
]);

/**
 * Some yeses say how much there is of what they change, or on which side of something it stands: a position that others make
 * larger or turn round, a sum that comes back, a trigger above or below the price. Others agree to terms that somebody else sets:
 * a leader's share, a rate. They are held to that, too: each by a look of its own.
 */
const heldTo: Record<string, readonly (keyof typeof looks)[]> = {
  'bot/change/adjust/adjustFuturesGrid adjustGrid': ['terms', 'side'],
  'bot/change/leverage/changeLeverage changeLeverage': ['size'],
  'bot/change/money/reinvest commitReinvestment': ['terms'],
  'bot/change/position/reduce reducePosition': ['size', 'side'],
  'bot/change/start/startFuturesGrid changeTriggerPrice': ['side'],
  'bot/change/stops/hedgeStops changeHedgeStop': ['side'],
  'card/screens/money/PayCardTransfer Transfer': ['terms'],
  'earn/dual/bot/changeDualBot redeemDualBot': ['size'],
  'earn/dual/orders/redeemEarly redeemEarly': ['size'],
  'earn/dual/strategies/startDualBot startDualBot': ['terms'],
  'earn/lending/changeLoan changeLoan': ['size'],
  'earn/money/invest invest': ['terms'],
  'earn/money/redeem redeem': ['terms'],
  'futures/close/closeByHand closeByHand': ['size', 'side'],
  'futures/close/closeEach closePosition': ['side'],
  'futures/close/closeOneClick closeOneClick': ['size'],
  'futures/close/closeOneClick closePartOneClick': ['size'],
  'futures/exits/replaceByHand replaceByHand': ['size'],
  'futures/orders/editOrder editOrder': ['size'],
  'futures/orders/editTriggerOrder editTriggerOrder': ['size', 'side'],
  'futures/orders/editTriggerOrder finishLate': ['side'],
  'futures/reverse/reverseOneClick reverseOneClick': ['size'],
  'futures/screens/close/closeAll closeAll': ['size', 'side'],
  'futures/screens/exits/openTrackSheet setTrack': ['size'],
  'futures/screens/open/byHand/placeTriggerOrder placeTriggerOrder': ['side'],
  'futures/screens/reverse/useReversePositionAction useReversePositionAction': ['size'],
  'spot/screens/page/submitSpotOrder submitStopLimit': ['side'],
  'wallet/screens/withdrawal/submitWithdrawal submitWithdrawal': ['size'],
  'wallet/swap/conversion convertSmallBalances': ['size'],
};
/**
 * These patterns look for names in a function's code, so a helper that is renamed in the app has
 * to be renamed here too. Where a parenthesis follows the group, only a call counts; `isMore`,
 * `verifyHeld` and the names under `terms` also count when they are merely passed on. None has the
 * flag `g`, with which `test` would remember its position from one function to the next.
 */
const looks = {
  size: /\b(bringsAsSeen|held|heldNow|isAsShown|isStillPromised|openedBy|readPosition|redeemSteps|stillHolds)\(|\b(isMore|verifyHeld)\b|\bsum: \{ seen/,
  terms: /\b(beginsAsRead|checkAsShown|isLeaderShareUnchanged|isSignalAsRead|keepsRange)\b/,
  side: /\b(checkDirection|closeRequest|directionAt|directionTo|isReachedAsBefore)\(|\bnow\.side\b|\btrigger_type\b/,
} as const;

/** A yes to these promises a sum that the servers work out: by the case in which it is another one by the last check. */
const promisedSums: Record<string, string> = {
  'bot/change/leverage/changeLeverage changeLeverage': 'another leverage, and another sum',
  'bot/change/position/reduce reducePosition': 'less for the same part',
  'earn/dual/orders/redeemSteps redeemSteps': 'who leaves for less is asked each time',
};

/** Forms that follow the price, and send with the tap on them: nothing lies between what they show and the yes. */
const live = [
  'futures/account/symbolSettings updateFutureLeverageV2',
  'futures/close/closeByHand closeByHand',
  'futures/close/closeEach closePosition',
  'futures/close/closeOneClick closeOneClick',
  'futures/close/closeOneClick closePartOneClick',
  'futures/exits/replaceByHand replaceByHand',
  'futures/exits/setByHand setByHand',
  'futures/exits/setOneClick setOneClick',
  'futures/exits/setOneClick setPart',
  'futures/exits/useCreatePositionTrack sendTrack',
  'futures/orders/editOrder finishLate',
  'futures/orders/editTriggerOrder editTriggerOrder',
  'futures/orders/editTriggerOrder finishLate',
  'futures/reverse/reverseOneClick reverseOneClick',
  'futures/screens/close/closeAll closeAll',
  'futures/screens/exits/openTrackSheet setTrack',
  'spot/orders/editSpotOrder editSpotOrder',
  'spot/orders/editSpotOrder finishLate',
];
/** They move nothing, or just the amount that they name, whatever the price. */
const priceless = [
  'bot/change/adjust/priceRange changePriceRange',
  'bot/change/adjust/recurringPlan changePurchase',
  'bot/change/adjust/roundSignal changeRoundSignal',
  'bot/change/adjust/trailing changeTrailing',
  'bot/change/basket/changeSlippage changeSlippage',
  'bot/change/changeBot transferOfBot',
  'bot/change/describe/botWords renameBot',
  'bot/change/describe/botWords writeNote',
  'bot/change/describe/feeRate setFeeRate',
  'bot/change/group/botGroups dissolveGroup',
  'bot/change/group/botGroups saveGroup',
  'bot/change/money/autoSettlement changeFSAAutoSettleFlag',
  'bot/change/money/moveMoney addToGrid',
  'bot/change/money/moveMoney buyOnce',
  'bot/change/pause/pauseFuturesGrid callOffPause',
  'bot/change/pause/pauseFuturesGrid pauseGrid',
  'bot/change/pause/pauseFuturesGrid resumeGrid',
  'bot/change/pause/pauseSpotGrid pauseSpotGrid',
  'bot/change/pause/pauseSpotGrid resumeSpotGrid',
  'bot/change/position/interruptPosition interruptPosition',
  'bot/change/position/triggers cancelTriggers',
  'bot/change/publish/publishing publish',
  'bot/change/start/startAgain giveUpBot',
  'bot/change/start/startAgain recoverBot',
  'bot/detail/stuckReport reportStuckOrder',
  'bot/card/cardFields useFGOrderConfig',
  'bot/published/moderation set',
  'bot/published/sayBelow sayBelow',
  'card/payments/useVoucher useVoucher',
  'card/screens/application/PayCardCreateStepTwo Check',
  'card/screens/approvals/PayCardVerifyMethod Methods',
  'card/screens/approvals/PayCardVisaVerifyCommit Request',
  'card/screens/lounge/useLounge useLounge',
  'card/screens/money/PayCardAutoTransfer AutoTransfer',
  'card/screens/money/PayCardSpendingLimit Limits',
  'card/screens/money/PayCardTransfer Transfer',
  'card/screens/overview/useStatusSwitch useStatusSwitch',
  'card/screens/physical/DeliveryForm DeliveryForm',
  'card/screens/physical/PhysicalCardSteps Steps',
  'earn/dual/bot/changeDualBot adjustDualBot',
  'earn/dual/bot/changeDualBot cancelDualTransfer',
  'earn/dual/bot/changeDualBot closeDualBot',
  'earn/dual/bot/changeDualBot resumeDualBot',
  'earn/dual/bot/changeDualBot transferDualBot',
  'earn/dual/orders/collectDual collectOne',
  'earn/dual/orders/cancelDual cancelDual',
  'earn/money/claim claim',
  'earn/money/coupon applyCoupon',
  'earn/money/updateStake updateStake',
  'futures/account/openAccount registerManualAccount',
  'futures/account/positionMode setPositionMode',
  'futures/account/symbolSettings setSymbolMarginType',
  'futures/exits/setOneClick cancelPart',
  'futures/margin/marginByHand moveMarginByHand',
  'futures/margin/marginOneClick moveMarginOneClick',
  'futures/orders/cancelOneClick cancelOneClick',
  'futures/orders/changeSlippage changeSlippage',
  'futures/orders/trendOrders cancelTrendsOrder',
  'futures/orders/triggerChanges cancelTriggerOrder',
  // So much is opened at the market, which its question says.
  'futures/reverse/reverseByHand finishLate',
  'futures/reverse/reverseOneClick finishLate',
  'futures/orders/cancelAll cancelAll',
  'futures/orders/cancelOrder cancelOrder',
  'futures/trialFund/trialChanges applyForTrialMoney',
  'futures/trialFund/trialChanges redeemCoupon',
  'futures/trialFund/useApplyVirtualCoin applyVirtualCoin',
  'onchain/managedTokens updateManagedTokenList',
  'onchain/rebates/claimRebate claimRebate',
  'onchain/screens/history/replaceTransaction replaceTransaction',
  'onchain/screens/send/WalletWithdrawPage Form',
  'onchain/screens/swap/allowSwap allowSwap',
  'onchain/trader/follows wish',
  'rewards/bonuses/tasks bonusTaskRegister',
  'rewards/bonuses/tasks collectBonus',
  'rewards/redPackets/openPacket openPacket',
  'rewards/referrals/shareCodes createShareCode',
  'rewards/referrals/shareCodes updateShareCode',
  'rewards/screens/redPackets/send/submitPacket submitPacket',
  'spot/oneClick/changeSpotLiteOrder cancelSpotLiteOrder',
  'spot/oneClick/changeSpotLiteOrder editSlippage',
  'spot/screens/orders/StopLimitOrders cancelStopLimit',
  'spot/orders/cancelSpotOrder cancelSpotOrder',
  'spot/screens/quickTrade/sellLater sellLater',
  'wallet/history/cancelWithdrawal cancelWithdraw',
  'wallet/journal/changeCostPrice saveCostPrice',
  'wallet/screens/cardPurchase/QuickBuyCryptoManageCard remove',
  'wallet/screens/fiat/AddressForm AddressForm',
  'wallet/screens/fiat/FiatAddressPage AddressPage',
  'wallet/screens/fiat/announceTransfer announceTransfer',
  'wallet/screens/withdrawal/submitWithdrawal submitWithdrawal',
  'wallet/transfer/transfer moveCoin',
  'wallet/unfreeze/frozenRecords askForRelease',
];

/** What stands there can neither trade nor pay. */
const isHarmless = (file: string) => /^(account|community|market|home)\//.test(file);

/**
 * Read once and shared by all tests. The paths are relative to `src`, such as `change/deliver.ts`,
 * and the tests have to run in the folder that contains `src`. Doc comments are cut out, as a
 * function mentioned there with its parenthesis would count as a call. Line comments stay in the
 * text.
 */
const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\.tsx?$/.test(file) && !/(^|\/)(spare|generated)\//.test(file))
  .map((file) => ({ file, text: readFileSync(`src/${file}`, 'utf8').replaceAll(/\/\*\*.*?\*\//gs, '') }));
/**
 * Also true for helpers of tests, such as `changesForTests`, whose calls of `change` are no
 * senders of the app.
 */
const isTest = ({ file }: { file: string }) => /\.test\.|ForTests/.test(file);

/** The functions of a file, each with its code. */
const functionsIn = (text: string) =>
  text.split(/^(?=(?:export )?(?:async )?(?:const|function) )/m).flatMap((code) => {
    // The split above cuts only before declarations that begin a line, and keeps them in the
    // piece. An indented function thus belongs to the one around it, and a call inside a callback
    // is attributed to the outer function. Constants that hold no function become pieces as well.
    const name = /^(?:export )?(?:async )?(?:const|function) (\w+)/.exec(code)?.[1];
    // Drops pieces without a name: what stands before the first declaration, such as the imports,
    // and a destructuring such as `const { a } = b`.
    return name ? [{ name, code }] : [];
  });

/**
 * Goes up one step only: it returns the direct callers of a road. If one of them is itself just a
 * road, it has to be in `roads`, so that its own callers are gathered too.
 */
const callersOf = (road: string): string[] => {
  // `bot/change/changeBot changeBot` gives the path `bot/change/changeBot` and the name
  // `changeBot`. The defaults only satisfy the type checker, as each entry contains a space.
  const [path = '', name = ''] = road.split(' ');
  // Compares just the last part of the path, since the same file can be imported as `./changeBot`
  // or by its full path. The name has to stand in the braces of that import, which tells apart
  // files that share a name in different folders.
  const isImported = new RegExp(`\\{[^}]*\\b${name}\\b[^}]*\\} from '[^']*\\b${path.split('/').at(-1)}'`);
  // The lookbehind rules out longer names that end in this one, methods such as `tools.change(`,
  // and names in quotes. Type arguments may stand before the parenthesis, as in `change<string>(`,
  // as long as they contain no parentheses themselves.
  const isCalled = new RegExp(`(?<![\\w.'])${name}(?:<[^()]*>)?\\(`);
  // Tests call `change` and the roads as well, and would otherwise have to be named in the lists.
  // An entry from a harmless folder would be reported as gone, as its file is skipped here.
  return sources
    .filter((source) => !isTest(source) && !isHarmless(source.file))
    .flatMap(({ file, text }) => {
      // Without its ending, the path has the form that the lists use, whether the file is `.ts` or
      // `.tsx`.
      const own = file.replace(/\.tsx?$/, '');
      // The road's own file needs no import to call it: `closeDualBot`, for example, stands in the
      // same file as the road `changeBot` of `earn/dual/bot/changeDualBot`.
      if (own !== path && !isImported.test(text)) return [];
      // The road itself is left out, as its declaration can look like a call, and it may call
      // itself.
      return functionsIn(text)
        .filter((one) => one.name !== name && isCalled.test(one.code))
        .map((one) => `${own} ${one.name}`);
    });
};

test('whoever sends something says what a price that moves makes of the yes', () => {
  // The roads are both searched for and found: they have to call `change` or another road
  // themselves, or they are reported as gone. The set counts a function once, even if it calls
  // several roads.
  const senders = new Set(['change/change change', ...roads].flatMap(callersOf));
  // `heldTo`, `promisedSums` and `sentAtAnyPrice` are missing here on purpose: they say more about
  // functions, but being in them doesn't count as being named.
  const named = new Set([...roads, ...Object.keys(tried), ...live, ...priceless]);
  // Compared in both directions. A new sender shows up as `unnamed` until somebody decides which
  // list it belongs to. An entry shows up as `gone` once its function was renamed, moved or
  // deleted, or no longer calls a road.
  const difference = {
    unnamed: [...senders].filter((sender) => !named.has(sender)),
    gone: [...named].filter((sender) => !senders.has(sender)),
  };
  // Both lists are compared at once, so that after a rename a single failure shows the old name
  // next to the new one.
  expect(difference).toEqual({ unnamed: [], gone: [] });
});

// Each entry becomes a test of its own, with the sender and the case in its title, so that a
// failure names the sender whose case is missing.
test.each(Object.entries(tried))('%s is tried: %s', (sender, name) => {
  // The first folder is the area: `earn/dual/bot/changeDualBot redeemDualBot` belongs to `earn`,
  // and a case in the tests of `bot` wouldn't count for it.
  const area = sender.split('/')[0] ?? '';
  const tests = sources.filter(({ file }) => file.startsWith(area) && file.includes('/yesMeansThis.test'));
  // The name may be part of a longer title, and several senders can share a case, as the two with
  // `that is turned round` do. This proves only that the text is there; whether the case passes is
  // up to the test that contains it.
  expect(tests.some(({ text }) => text.includes(name))).toBe(true);
});

test('whoever is held to a size or a side looks at it anew', () => {
  // Roads are not examined, so an entry in `heldTo` has to be in one of these three lists as well.
  const found = [...Object.keys(tried), ...live, ...priceless].flatMap((sender) => {
    const [path = '', name = ''] = sender.split(' ');
    const source = sources.find(({ file }) => file.replace(/\.tsx?$/, '') === path);
    // If the file or the function isn't found, the code is empty and no look matches. The sender
    // then drops out of the result, and the comparison fails if `heldTo` expects it.
    const code = functionsIn(source?.text ?? '').find((one) => one.name === name)?.code ?? '';
    // The order of this array is the order in the result, and `toEqual` respects it. An entry in
    // `heldTo` therefore has to say `['size', 'side']`, not `['side', 'size']`.
    const kinds = (['size', 'terms', 'side'] as const).filter((kind) => looks[kind].test(code));
    // Senders without a look are left out instead of getting an empty list, so `heldTo` names only
    // those that have one.
    return kinds.length ? [[sender, kinds] as const] : [];
  });
  // Works in both directions: a look that disappears from a function fails, and so does a new one
  // that `heldTo` doesn't mention yet. The order of the senders doesn't matter.
  expect(Object.fromEntries(found)).toEqual(heldTo);
});

test('whoever promises a sum is held to it, and tried', () => {
  // Starts from the code, not from the lists of senders, as a promise can be made by a function
  // that sends nothing itself: `redeemSteps` is in none of them. The folder `change/` is skipped,
  // and so are functions called `checkAnew`.
  const promising = sources
    .filter((source) => !isTest(source) && !source.file.startsWith('change/'))
    .flatMap(({ file, text }) =>
      functionsIn(text)
        .filter(({ code }) => /\bisStillPromised\(|\bsum: \{ seen/.test(code))
        .map(({ name }) => `${file.replace(/\.tsx?$/, '')} ${name}`),
    )
    .filter((sender) => !sender.endsWith(' checkAnew'));
  // Sorted on both sides, as the code is found in the order of the files and the table has an
  // order of its own.
  expect(promising.toSorted()).toEqual(Object.keys(promisedSums).toSorted());
  const tests = sources.filter(({ file }) => file.includes('/yesMeansThis.test'));
  // Takes each top-level table `promisedSums` from those tests, up to the first line that begins
  // with a closing brace. A file without such a table gives `null`, hence the empty array.
  const cases = tests.flatMap(({ text }) => text.match(/^const promisedSums = \{.*?^\}/gms) ?? []).join('');
  // The case has to be a quoted key, such as `'less for the same part':`, so a mention elsewhere
  // in the table isn't enough. The missing names are compared with an empty list, so that a
  // failure shows them.
  expect(Object.values(promisedSums).filter((name) => !cases.includes(`'${name}':`))).toEqual([]);
});

/**
 * Collects the calls of `tryAllPrices` that begin a line, each up to the first line that consists
 * of `);` or `});`. An indented call isn't seen. Without any call the result is empty, and no case
 * is found in it.
 */
const trials = (text: string) => text.match(/^tryAllPrices\(.*?^\}?\);$/gms)?.join('') ?? '';

// A new case in `tried` is expected here by default; only an entry in `sentAtAnyPrice` with
// exactly the same words exempts it.
test.each(Object.entries(tried).filter(([, name]) => !sentAtAnyPrice.has(name)))(
  '%s is tried without a price, and at a worse one: %s',
  (sender, name) => {
    const area = sender.split('/')[0] ?? '';
    // Wider than the test of the cases above: the calls may stand in any test or test helper of
    // the area, not just in `yesMeansThis.test`.
    const tests = sources.filter((source) => source.file.startsWith(area) && isTest(source));
    // Accepts a plain key such as `addition:`, a quoted one such as `'other range':`, and a quoted
    // argument before a comma. The name goes into the pattern as it is, so a case in `tried`
    // mustn't contain characters with a special meaning there, such as parentheses or a question
    // mark.
    expect(tests.some(({ text }) => new RegExp(`\\b${name}'?[:,]`).test(trials(text)))).toBe(true);
  },
);
