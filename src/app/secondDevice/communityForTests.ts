import { firstValueFrom } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { updateKolProfile } from '@/community/people/profile';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form.
// If the user relied on the old value (`stoppedBy`), nothing may be sent. `trialsForTests` describes the details.

const read = async () => {
  const profiles = await firstValueFrom(sendQuery(`${hosts().kolApiHost}/kol_profile`, { lang: 'en' }));
  return { content: toOptionalText(toRecordList(profiles).find(({ lang }) => lang === 'en')?.content) ?? '' };
};

const profile: StartTrial = async () => {
  /** Opens the form with the stored text and types another one. Returns the function of its button. */
  const fillForm = async (content: string) => {
    const displayed = await read();
    return () => updateKolProfile(accountInfo.read().userId ?? '', 'en', displayed.content, content);
  };
  // Saves the text that the form displays when the trial opens it.
  await submit(fillForm('First'));
  return {
    open: () => fillForm('Grids'),
    read,
    expected: () => ({ content: 'Grids' }),
    stoppedBy: { 'the text': () => submit(fillForm('Signals')) },
  };
};

/** Trials by kind of change. `undefined`: the change relies on no displayed values. */
export const communityTrials: AreaTrials<'community'> = {
  'community.alert': undefined,
  'community.comment': undefined,
  'community.delete': undefined,
  'community.follow': undefined,
  'community.notify': undefined,
  'community.profile': profile,
  'community.subscribe': undefined,
  'community.unfollow': undefined,
  'community.write': undefined,
};
