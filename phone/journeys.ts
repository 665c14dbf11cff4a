import { demoSignIn, friendPhone, friendSignIn } from '../sandbox/account/accounts';
import { moneyToNumber } from '../sandbox/exchange/money';
import { bindDemoPhone, demoPhone } from '../sandbox/howToSignIn';
import type { Bundle } from './bundle';
import type { PhoneKind } from './describePhone';
import { commandOf, type Faults } from './faults';
import { startPhone } from './phone';
import { codeFor, fill, press, readPage, see, signIn, until } from './steps';

// Complete user journeys with money, verified against the sandbox's ledger.

const userIds = { [demoSignIn.account]: '10000001', [friendSignIn.account]: '10000002' };

/** Starts a phone with its own sandbox, and signs in. `faults` prints problems, `sandbox.faults` simulates server errors. */
const startSignedIn = async (kind: PhoneKind, account: string, bundle: Bundle, faults: Faults) => {
  let phone = await startPhone(kind, bundle, faults);
  if (account === demoSignIn.account) await bindDemoPhone(phone.sandbox.origin);
  await signIn(phone, account);

  const userId = userIds[account] ?? '';
  const { sandbox } = phone;
  return {
    sandbox,
    /** Balance of a coin in one ledger account, or in all whose names start like this. */
    balanceOf: (coin: string, ledgerAccount = 'spot') =>
      sandbox
        .exchange()
        .ledger.holdingsOf(userId)
        .filter((one) => one.coin === coin && one.ledgerAccount.startsWith(`${userId}/${ledgerAccount}`))
        .reduce((sum, { amount }) => sum + moneyToNumber(amount), 0),
    /** Number of journal entries with this reason. */
    countEntries: (why: string) =>
      sandbox
        .exchange()
        .ledger.journal.filter((entry) => entry.why === why && [entry.from, entry.to].join().includes(userId))
        .length,
    /** Presses a button. "…" stands for the rest of its name, "{amount}" for any value. */
    press: (name: string) => press(phone, name),
    fill: (label: string, text: string) => fill(phone, label, text),
    see: (text: string) => see(phone, text),
    until: (what: string, isDone: () => boolean) => until(phone, what, async () => isDone()),
    readTexts: () => readPage(phone),
    open: (page: string) => phone.call('open', page, {}),
    back: async () => {
      await phone.call('emit', 'hardwareBackPress');
      await phone.settle();
    },
    enterEmailCode: async () => {
      await fill(phone, 'E-mail code', await codeFor(phone, account));
      await press(phone, 'Confirm');
    },
    /** Enters the codes that were sent to this phone number and to the account's e-mail address. */
    enterCodes: async (number: string) => {
      await press(phone, 'Send code');
      await fill(phone, 'SMS code', await codeFor(phone, number));
      await fill(phone, 'E-mail code', await codeFor(phone, account));
      await press(phone, 'Confirm');
    },
    /** From now on, the phone recognises no finger. */
    rejectFingerprints: () => phone.call('setFingerprintAccepted', false),
    /** Disconnects, kills the app, and starts it again with a connection, its stored data and the same sandbox. */
    disconnectAndRestart: async () => {
      await phone.connect(false);
      phone = await startPhone(kind, bundle, faults, await phone.kill());
    },
    stop: () => phone.stop(),
  };
};
type User = Awaited<ReturnType<typeof startSignedIn>>;

const expectThat = (what: string, isTrue: boolean) => {
  if (!isTrue) throw new Error(`Not so: ${what}`);
};

interface Journey {
  account: string;
  kind?: Partial<PhoneKind>;
  go: (user: User) => Promise<void>;
}

const journeys: Record<string, Journey> = {
  'buys a coin': {
    account: demoSignIn.account,
    kind: { isIPhone: true },
    go: async (user) => {
      const [dollars, coins] = [user.balanceOf('USDT'), user.balanceOf('BTC')];
      await user.press('Trade');
      await user.press('Market');
      await user.fill('Amount (USDT)', '100');
      await user.press('Buy');
      await user.press('Buy {amount}');
      await user.until('the purchase', () => user.balanceOf('BTC') > coins);
      const paid = dollars - user.balanceOf('USDT');
      // Leaves room for the fee and for rounding.
      expectThat(`100 USDT were paid, not ${paid}`, paid > 99 && paid <= 100.2);
    },
  },

  'protects, partly closes and turns a position': {
    account: friendSignIn.account,
    go: async (user) => {
      // Each reduction of the position adds a "profit" entry to the ledger, even for a loss.
      const profits = user.countEntries('profit');
      await user.press('Trade');
      await user.press('Profit / stop, BTC/USDT…');
      await user.fill('Close at', '90000');
      await user.press('Set');
      await user.see('Profit / stop (1)');

      await user.press('Close, BTC/USDT…');
      await user.fill('Amount to close', '0.02');
      await user.press('Close 0.02 BTC at market');
      await user.until('the close', () => user.countEntries('profit') === profits + 1);
      // The account starts with a position of 0.05 BTC.
      await user.see('0.03 BTC');

      await user.press('Reverse, BTC/USDT…');
      await user.see('Long → Short');
      await user.press('Reverse');
      await user.until('the turn', () => user.countEntries('profit') === profits + 2);
      await user.see('-0.03 BTC');
    },
  },

  'withdraws with codes, and goes back to no filled form': {
    account: friendSignIn.account,
    go: async (user) => {
      const before = user.balanceOf('USDT');
      await user.open('withdraw');
      await user.fill('Address', 'TNXd4YC1QahapTWMfq3CdWshtXC7in5kKT');
      await user.fill('Amount', '60.5');
      // The first button is that of the form, the second one that of the confirmation.
      await user.press('Withdraw 60.50 USDT');
      await user.press('Withdraw 60.50 USDT');
      await user.enterCodes(friendPhone);
      await user.see('Withdrawal submitted');
      expectThat('60.5 USDT have left, once', user.balanceOf('USDT') === before - 60.5);
      await user.press('See the history');
      await user.see('-60.50 USDT');
      await user.back();
      expectThat('nothing waits to be sent again', !(await user.readTexts()).includes('Withdraw 60.50 USDT'));
    },
  },

  'sends on the chain with a finger, and goes back to no filled form': {
    account: demoSignIn.account,
    kind: { hasFingerprint: true },
    go: async (user) => {
      await user.open('TrelmMain');
      await user.press('Send');
      // The on-chain wallet first asks the user to turn on confirmations with this device.
      await user.press('Turn on');
      await user.press('Use Fingerprint');
      await user.enterCodes(demoPhone);
      await user.press('USDT');
      await user.fill('Address', `0x${'a1'.repeat(20)}`);
      await user.fill('Amount', '10');
      await user.press('Send');
      // The account already has a pending transaction, so the app warns about another one.
      await user.press('Send all the same');
      await user.press('Send');
      await user.press('Confirm now');
      await user.see('-10 USDT');
      await user.back();
      expectThat('nothing waits to be sent again', !(await user.readTexts()).includes('You send'));
    },
  },

  'signs in with a code if the phone recognises no finger': {
    account: demoSignIn.account,
    kind: { hasFingerprint: true },
    go: async (user) => {
      await user.open('BiometricsAuth');
      await user.press('Use Fingerprint');
      await user.enterCodes(demoPhone);
      await user.open('UserCenterPage');
      await user.press('Sign out');
      await user.press('Sign out');
      await user.rejectFingerprints();
      await user.open('SignInV1');
      await user.fill('Password', demoSignIn.password);
      await user.press('Sign in');
      await user.see('Confirm in another way');
      // Returns to the page that can repeat the check or continue without it.
      await user.back();
      await user.press('Confirm in another way');
      await user.enterEmailCode();
      await user.see('Assets');
    },
  },

  'starts a bot on a line that goes, and finds it after a restart': {
    account: friendSignIn.account,
    go: async (user) => {
      const before = user.balanceOf('USDT');
      await user.press('Spot grid');
      await user.fill('Investment', '200');
      await user.press('Start with 200 USDT');
      await user.press('Start the bot');
      // The exchange starts the bot, but its response is lost.
      user.sandbox.faults.add({ path: '/tradingBotApiHost/grid_v5/', kind: 'lostResponse', times: 1 });
      // The request is sent after this question: users can add a note to their bot.
      await user.press('Without a note');
      await user.until('the start', () => user.balanceOf('USDT') === before - 200);
      await user.disconnectAndRestart();
      await user.press('Bots');
      // The account already has one.
      await user.see('Spot grid (2)');
      expectThat('200 USDT were taken once', user.balanceOf('USDT') === before - 200);
    },
  },
};

/** Runs all journeys or only one, `count` at a time, each on its own phone. Returns how many there were. */
export const checkJourneys = async (count: number, bundle: Bundle, faults: Faults, only?: string) => {
  const waiting = Object.entries(journeys).filter(([name]) => !only || name === only);
  const { length } = waiting;
  const work = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const [name, { account, kind, go }] = next;
      const add: Faults['add'] = (fault) =>
        faults.add({
          ...fault,
          page: `${name}: ${fault.page}`,
          // Reproduces the journey. It sets the kind of phone itself, so the command contains no settings for it.
          command: commandOf({ isIPhone: false }, ['journeys', name]),
        });
      const user = await startSignedIn({ locale: 'en-US', isIPhone: false, ...kind }, account, bundle, {
        ...faults,
        add,
      });
      try {
        await go(user);
      } catch (error) {
        add({ page: 'the end', text: String(error) });
      } finally {
        await user.stop();
      }
    }
  };
  await Promise.all(Array.from({ length: count }, work));
  return length;
};
