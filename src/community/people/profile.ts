import { defer, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import { reportPostOutcome } from '@/community/reactions/errorTexts';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { expertLockKey, refetchExpert } from './expert';

const url = () => `${hosts().kolApiHost}/kol_profile`;

const readProfile = (lang: string) =>
  sendQuery(url(), { lang }).pipe(
    map((entries) => {
      // Treating another response as an empty text could overwrite the saved one.
      if (!Array.isArray(entries)) throw new TypeError('a profile is a list');
      return toOptionalText(toRecordList(entries).find((entry) => entry.lang === lang)?.content) ?? '';
    }),
  );

const profiles = ['community', 'profile'];
const profileIn = (lang: string) => ({
  key: [...profiles, lang],
  queryFn: () => readProfile(lang),
  staleTime: 0,
});

/** The user's introduction in a language. Undefined while loading. */
export const useKolProfile = (lang: string) => useQuery(profileIn(lang));

/** Saves `content` as the introduction; an empty text deletes it. `displayedText`: the saved text that the user has edited. */
export const updateKolProfile = (ownId: string, lang: string, displayedText: string, content: string) =>
  change({
    lockKey: expertLockKey(ownId),
    kind: 'community.profile',
    choice: { lang, content },
    precondition: expectUnchanged({
      displayed: displayedText,
      load: () => defer(() => queries.fetch(profileIn(lang))),
    }),
    steps: async (choice, { send }) => {
      await send(
        (requestId) => sendChange(url(), choice, { once: requestId }).pipe(map(() => true)),
        // After a lost response: true if the server has saved the text.
        () => readProfile(lang).pipe(map((saved) => (saved === content ? true : undefined))),
      );
      await Promise.all([queries.refresh(profiles), refetchExpert(ownId)]);
    },
    onOutcome: reportPostOutcome($st('word_saved')),
  });
