import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect } from 'vitest';
import {
  defaultConfig,
  getBotCustomizationsConfigAPI,
  setBotCustomizationsConfigAPI,
  useFGOrderConfig,
} from '@/bot/card/cardFields';
import { type CopyOffer, copyOfferQuery, publish } from '@/bot/change/publish/publishing';
import { queries } from '@/network/query/queries';
import { basketRule, changes } from './botChangesForTests';
import { closedGroup, editedGroup } from './botGroupsForTests';
import { addedSide, closedHedge } from './botHedgesForTests';
import { settings } from './botSettingsForTests';
import { createBot } from './botTrialForTests';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form.
// Nothing may be sent, as the form shows an old value. So the user opens it again, and confirms the same choice. A `StartTrial`
// function returns the parts of the trial:
// - `open` opens the form with the stored values, and fills it in. It returns the function of its button.
// - `outdatedBy` contains the changes by the other device. `submit` opens its form and confirms it at once.
// - `read` returns the stored values. In the end, they must be as `expected`, which receives those from right `before` the user's
//   confirmation.

const readCardFields = async () => {
  const { bot_config_future_grid } = await firstValueFrom(
    getBotCustomizationsConfigAPI({ hm_order_type: 'future_grid_v4' }),
  );
  return { ...defaultConfig, ...bot_config_future_grid };
};

/** Users select the fields that are shown on the cards of their bots. */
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
    outdatedBy: {
      'another field': async () => {
        const fields = await readCardFields();
        return firstValueFrom(setBotCustomizationsConfigAPI({ ...fields, avgPrice: !fields.avgPrice }));
      },
    },
  };
};

/** The terms on which other users can copy a bot. */
const copyOffer: StartTrial = async () => {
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
    outdatedBy: {
      'the share': () => submit(change({ share: '20' })),
      'whether settings are hidden': () => submit(change({ isHidden: true })),
    },
  };
};

/** `undefined`: the change relies on no displayed values. */
export const botTrials: AreaTrials<'bot'> = {
  'bot.append': addedSide,
  'bot.basket': basketRule,
  'bot.cardFields': cardFields,
  'bot.change': changes,
  'bot.close': { group: closedGroup, hedge: closedHedge },
  'bot.create': undefined,
  'bot.dissolveGroup': undefined,
  'bot.extract': undefined,
  'bot.riskPlan': undefined,
  'bot.group': editedGroup,
  'bot.moderate': undefined,
  'bot.publish': copyOffer,
  'bot.report': undefined,
  'bot.say': undefined,
  'bot.set': settings,
};
