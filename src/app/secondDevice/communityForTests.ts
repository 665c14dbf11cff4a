import { firstValueFrom } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { updateKolProfile } from '@/community/people/profile';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In the trial, a user opens a form on one device, another device changes the same text, and then the user confirms the form.
// Nothing may be sent, as the form shows an old value. So the user opens it again, and confirms the same choice. A `StartTrial`
// function returns the parts of the trial:
// - `open` opens the form with the stored values, and fills it in. It returns the function of its button.
// - `outdatedBy` contains the changes by the other device. `submit` opens its form and confirms it at once.
// - `read` returns the stored values. In the end, they must be as `expected`.

const read = async () => {
  const profiles = await firstValueFrom(sendQuery(`${hosts().kolApiHost}/kol_profile`, { lang: 'en' }));
  return { content: toOptionalText(toRecordList(profiles).find(({ lang }) => lang === 'en')?.content) ?? '' };
};

const profile: StartTrial = async () => {
  const fillForm = async (content: string) => {
    const displayed = await read();
    return () => updateKolProfile(accountInfo.read().userId ?? '', 'en', displayed.content, content);
  };
  // The text that the form displays when the trial opens it.
  await submit(fillForm('Stored before'));
  return {
    open: () => fillForm('Typed by the user'),
    read,
    expected: () => ({ content: 'Typed by the user' }),
    outdatedBy: { 'the text': () => submit(fillForm('Typed on the other device')) },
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
