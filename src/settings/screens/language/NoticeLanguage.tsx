/*
 * Shows the chosen language for announcements in a row and opens a list to change it. The choice
 * lives in the `feedNoticeLang` slice, and a stored key that isn't in the list is displayed as it
 * is.
 */
import Megaphone from 'lucide-react-native/icons/megaphone';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { changeFeedNoticeLang, feedNoticeLang } from '@/community/posts/feedNoticeLang';
import { SettingItem } from '@/component/list/SettingItem';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { useLanguageChoices } from '@/settings/preferences/preferenceHooks';

/** In which language the user reads what the exchange announces. */
export const NoticeLanguage = () => {
  const st = useStr();
  const chosen = useSlice(feedNoticeLang);
  // `useLanguageChoices` is a hook, so the list must be built during render and can't move into
  // `onPress`.
  const items = [
    { id: '', title: st('notice_language_same') },
    ...useLanguageChoices().map(({ key, title }) => ({ id: key, title })),
  ];
  const title = st('notice_language');
  return (
    <SettingItem
      icon={Megaphone}
      title={title}
      value={items.find(({ id }) => id === chosen)?.title ?? chosen}
      noDivider
      onPress={() => showChoice({ title, items, chosen, onChoose: changeFeedNoticeLang })}
    />
  );
};
