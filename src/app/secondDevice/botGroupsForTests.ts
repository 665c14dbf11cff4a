import { firstValueFrom } from 'rxjs';
import { onTestFinished } from 'vitest';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { dissolveGroup, saveGroup } from '@/bot/change/group/botGroups';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { createBot, latest, noop, trial } from './botTrialForTests';
import type { StartTrial } from './trialsForTests';

// Trials for groups of bots. The server treats a group like a bot that contains others.
//
// In each trial, a user opens a form on one device, another device changes the same group, and then the user confirms the form:
// - `values`: what is compared before and after this.
// - `confirm`: sends the form. `chosen`: what the user has changed in it, as it appears in `values`.
// - `outdatedBy`: changes by the other device of values on which the user relied. Nothing may be sent, so the user opens the form
//   again, and confirms the same choice.
// - `keeps`: other changes by the other device. The form is sent at once, and must not overwrite them.

/** Creates three bots, and a group with the first two. */
const startGroup = async () => {
  const bots = [await createBot('spotGrid'), await createBot('spotGrid'), await createBot('spotGrid')];
  const entries = bots.map(({ id, orderType }) => ({ hm_order_id: id, hm_order_type: orderType }));
  await saveGroup({ name: 'One', order_list: entries.slice(0, 2) });
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['order_group'] }),
  );
  const group = orders.find(({ exchangeGroupOrder }) => exchangeGroupOrder?.name === 'One');
  if (!group) throw new Error('There is no group');
  onTestFinished(async () => void (await dissolveGroup(group)));
  return {
    bots,
    entries,
    group,
    /** Changes the group so that it contains the first bots. */
    regroup: (latestGroup: ExchangeOrder, count: number) =>
      saveGroup({ name: 'One', order_list: entries.slice(0, count) }, latestGroup),
  };
};

const isIn = ({ exchangeGroupOrder: content }: ExchangeOrder, id: string) =>
  content?.group_sub_order_types.some(({ hm_order_id }) => hm_order_id === id) === true;

export const editedGroup: StartTrial = async (sandbox) => {
  const { entries, group, regroup } = await startGroup();
  const contentOf = (latestGroup: ExchangeOrder) => ({
    name: latestGroup.exchangeGroupOrder?.name ?? '',
    order_list: entries.filter(({ hm_order_id }) => isIn(latestGroup, hm_order_id)),
  });
  const rename = (latestGroup: ExchangeOrder, name: string) =>
    saveGroup({ ...contentOf(latestGroup), name }, latestGroup);
  const start = trial({
    bot: async () => group,
    values: contentOf,
    confirm: (displayedGroup) => rename(displayedGroup, 'Chosen'),
    chosen: { name: 'Chosen' },
    outdatedBy: {
      'the bots': (latestGroup) => regroup(latestGroup, 3),
      'the name': (latestGroup) => rename(latestGroup, 'Other'),
    },
  });
  return start(sandbox);
};

/** Closing a group closes all bots in it. */
export const closedGroup: StartTrial = async (sandbox) => {
  const { bots, group, regroup } = await startGroup();
  const start = trial({
    bot: async () => group,
    /** Numbers of running bots. */
    values: async (latestGroup) => {
      const running = (await Promise.all(bots.map(latest))).filter(({ isRunning }) => isRunning);
      const inGroup = running.filter(({ id }) => isIn(latestGroup, id)).length;
      return { inGroup, outside: running.length - inGroup };
    },
    confirm: (displayedGroup) => cancelSingleOrder(displayedGroup, { onOutcome: noop }),
    chosen: { inGroup: 0 },
    outdatedBy: { 'an added bot': (latestGroup) => regroup(latestGroup, 3) },
    keeps: { 'a removed bot': (latestGroup) => regroup(latestGroup, 1) },
  });
  return start(sandbox);
};
