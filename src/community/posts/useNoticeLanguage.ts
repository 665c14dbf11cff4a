import { useSlice } from '@/base/store/useSlice';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { useLanguageChoices } from '@/settings/preferences/preferenceHooks';
import { changeFeedNoticeLang, feedNoticeLang } from './feedNoticeLang';

/** In which language the user reads what the exchange announces, and the way to another. `own` names that of the app. */
export const useNoticeLanguage = ({ title, own }: { title: string; own: string }) => {
  const chosen = useSlice(feedNoticeLang);
  const languages = useLanguageChoices().map((language) => ({ id: language.key, title: language.title }));
  const items = [{ id: '', title: own }, ...languages];
  return {
    chosen,
    nameOf: (locale: string) => items.find(({ id }) => id === locale)?.title ?? locale,
    choose: () => showChoice({ title, items, chosen, onChoose: changeFeedNoticeLang }),
  };
};
