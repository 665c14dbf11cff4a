import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { expect, onTestFinished, vi } from 'vitest';
import {
  defaultConfig,
  getBotCustomizationsConfigAPI,
  setBotCustomizationsConfigAPI,
  useFGOrderConfig,
} from '@/bot/card/cardFields';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { dissolveGroup, saveGroup } from '@/bot/change/group/botGroups';
import { transferMargin } from '@/bot/change/money/margin';
import { type CopyOffer, copyOfferQuery, publish } from '@/bot/change/publish/publishing';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { appendLeg } from '@/bot/screens/change/position/appendLeg';
import * as confirmation from '@/bot/screens/create/confirmBot';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as questions from '@/component/alert/showQuestion';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { changes } from './botChangesForTests';
import { settings } from './botSettingsForTests';
import { latest, createBot, trial, noop } from './botTrialForTests';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form
// (`confirm`), which must change the `values` of the record to the `chosen` ones. The changes of the other device:
//
// - `stoppedBy`: the user relied on the old value, so nothing may be sent.
// - `keeps`: the user didn't, so the form is sent, and the new value must stay.

const rule = (rebalance_param: string) => ({
  rebalance_enabled: true,
  rebalance_trigger_type: 'threshold',
  rebalance_param,
});

/** The outcome if the user closes a form without confirming. */
const notConfirmed: ChangeOutcome = { status: 'stopped', done: 0 };

const readCardFields = async () => {
  const { bot_config_future_grid } = await firstValueFrom(
    getBotCustomizationsConfigAPI({ hm_order_type: 'future_grid_v4' }),
  );
  return { ...defaultConfig, ...bot_config_future_grid };
};

const cardFields: StartTrial = async () => {
  return {
    open: async () => {
      const { result } = renderHook(() => useFGOrderConfig());
      await waitFor(() => expect(result.current.isKnown).toBe(true));
      const { config, updateConfig } = result.current;
      return () => updateConfig({ ...config, note: false });
    },
    read: readCardFields,
    expected: (before) => ({ ...before, note: false }),
    stoppedBy: {
      'another field': async () => {
        const fields = await readCardFields();
        return firstValueFrom(setBotCustomizationsConfigAPI({ ...fields, avgPrice: !fields.avgPrice }));
      },
    },
  };
};

const offer: StartTrial = async () => {
  const bot = await createBot('spotGrid');
  const read = () => queries.fetch({ ...copyOfferQuery(bot), staleTime: 0 });
  const change = async (part: Partial<CopyOffer>) => {
    const displayedOffer = await read();
    const { share, isHidden, canCopyAfterClose } = displayedOffer;
    return () => publish(bot, { share, isHidden, canCopyAfterClose, ...part }, displayedOffer);
  };
  return {
    open: () => change({ share: '10' }),
    read,
    expected: (before) => ({ ...before, share: '10' }),
    stoppedBy: {
      'the share': () => submit(change({ share: '20' })),
      'whether settings are hidden': () => submit(change({ isHidden: true })),
    },
  };
};

/** Creates three bots, and a group with the first two. */
const startGroup = async () => {
  const bots = [await createBot('spotGrid'), await createBot('spotGrid'), await createBot('spotGrid')];
  const entries = bots.map(({ id, orderType }) => ({ hm_order_id: id, hm_order_type: orderType }));
  await saveGroup({ name: 'One', order_list: entries.slice(0, 2) });
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['order_group'] }),
  );
  const started = orders.find(({ exchangeGroupOrder }) => exchangeGroupOrder?.name === 'One');
  if (!started) throw new Error('There is no group');
  onTestFinished(async () => void (await dissolveGroup(started)));
  return {
    bots,
    entries,
    started,
    /** Changes the group so that it contains the first bots. */
    regroup: async (count: number) =>
      saveGroup({ name: 'One', order_list: entries.slice(0, count) }, await latest(started)),
  };
};

const group: StartTrial = async () => {
  const { entries, started, regroup } = await startGroup();
  const contentOf = ({ exchangeGroupOrder: content }: ExchangeOrder) => ({
    name: content?.name ?? '',
    order_list: entries.filter(({ hm_order_id: id }) =>
      content?.group_sub_order_types.some(({ hm_order_id }) => hm_order_id === id),
    ),
  });
  return {
    open: async () => {
      const displayedBot = await latest(started);
      return () => saveGroup({ ...contentOf(displayedBot), name: 'Chosen' }, displayedBot);
    },
    read: async () => contentOf(await latest(started)),
    expected: (before) => ({ ...before, name: 'Chosen' }),
    stoppedBy: {
      'the bots': () => regroup(3),
      'the name': async () => {
        const displayedBot = await latest(started);
        return saveGroup({ ...contentOf(displayedBot), name: 'Other' }, displayedBot);
      },
    },
  };
};

const closedGroup: StartTrial = async () => {
  const { bots, started, regroup } = await startGroup();
  /** Numbers of running bots. Closing a group closes all bots in it. */
  const read = async () => {
    const { exchangeGroupOrder: content } = await latest(started);
    const running = (await Promise.all(bots.map(latest))).filter(({ isRunning }) => isRunning);
    const members = running.filter(({ id }) =>
      content?.group_sub_order_types.some(({ hm_order_id }) => hm_order_id === id),
    );
    return { inGroup: members.length, outside: running.length - members.length };
  };
  return {
    open: async () => {
      const displayedBot = await latest(started);
      return () => cancelSingleOrder(displayedBot, { onOutcome: noop });
    },
    read,
    expected: (before) => ({ ...before, inGroup: 0 }),
    stoppedBy: { 'an added bot': () => regroup(3) },
    keeps: { 'a removed bot': () => regroup(1) },
  };
};

/** A hedge without its short side. The user enters that side when asked, and confirms it. */
const createExtendableHedge = () => {
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(pairForTests('BTC.PERP/USDT'));
  vi.spyOn(confirmation, 'confirmBot').mockReturnValue(of(true));
  vi.spyOn(questions, 'showQuestion').mockReturnValue(
    of({
      tab: 'short',
      isCustom: true,
      range: { bottom: '30000', top: '150000', row: '10' },
      gridType: 'arithmetic',
      leverage: 2,
      invest: '250',
    }),
  );
  return createBot('halfHedge');
};

const closedHedge = trial({
  bot: createExtendableHedge,
  values: ({ exchangeGridV4FuturesHedgeGridOrder: hedge }) => ({
    running: [hedge?.long, hedge?.short].filter((grid) => grid?.isRunning).length,
  }),
  confirm: (bot) => cancelSingleOrder(bot, { onOutcome: noop }),
  chosen: { running: 0 },
  stoppedBy: { 'an added grid': (bot) => appendLeg(bot, 'short') },
});

/** `undefined`: the change relies on no displayed values. */
export const botTrials: AreaTrials<'bot'> = {
  'bot.append': trial({
    bot: createExtendableHedge,
    values: ({ exchangeGridV4FuturesHedgeGridOrder: hedge }) => ({
      margin: hedge?.extra_margin,
      invested: hedge?.short?.quote_investment,
    }),
    confirm: async (bot) => (await appendLeg(bot, 'short')) ?? notConfirmed,
    chosen: { invested: 250 },
    stoppedBy: {
      'the margin': (bot) => transferMargin(bot, { direction: 'in', amount: '50' }, undefined, noop),
    },
  }),
  'bot.basket': trial({
    bot: () => createBot('basket'),
    values: ({ exchangeSROrder }) => ({ rule: exchangeSROrder?.rebalanceParam }),
    confirm: (bot) => changeBasket(bot, { rule: rule('0.03') }),
    chosen: { rule: '0.03' },
    stoppedBy: { 'the rule': (bot) => changeBasket(bot, { rule: rule('0.05') }) },
  }),
  'bot.cardFields': cardFields,
  'bot.change': changes,
  'bot.close': { group: closedGroup, hedge: closedHedge },
  'bot.create': undefined,
  'bot.dissolveGroup': undefined,
  'bot.extract': undefined,
  'bot.riskPlan': undefined,
  'bot.group': group,
  'bot.moderate': undefined,
  'bot.publish': offer,
  'bot.report': undefined,
  'bot.say': undefined,
  'bot.set': settings,
};
