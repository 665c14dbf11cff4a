import Megaphone from 'lucide-react-native/icons/megaphone';
import { useStr } from '@/base/texts/translate';
import { useNoticeLanguage } from '@/community/posts/useNoticeLanguage';
import { SettingItem } from '@/component/row/SettingItem';

/** Opens the choice of the language for announcements. */
export const NoticeLanguageItem = () => {
  const st = useStr();
  const title = st('notice_language');
  // `own`: label for the same language as the app's.
  const { chosen, nameOf, choose } = useNoticeLanguage({ title, own: st('notice_language_same') });
  return <SettingItem icon={Megaphone} title={title} value={nameOf(chosen)} noDivider onPress={choose} />;
};
