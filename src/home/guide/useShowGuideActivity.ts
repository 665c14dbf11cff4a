/*
 * Queries a JSON file whose top-level keys are locales plus `default`, and passes the entry that
 * fits the user to the content reader.
 */
import { useLocale } from '@/base/texts/translate';
import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { configFile } from '@/network/store/useConfigData';

interface GuideActivity {
  loading: boolean;
  activityData?: ActivityContent;
}

/** The current offer for newcomers, in the user's language if available. */
export const useShowGuideActivity = (enabled: boolean): GuideActivity => {
  const locale = useLocale();
  const { data, isLoading } = useQuery({
    ...configFile('home_guide_activity.json', toRecordOrEmpty),
    enabled,
  });
  // With locale `fr` and a file of `en` and `default`, this picks `default`. Before data arrives,
  // the reader gets undefined.
  return { loading: isLoading, activityData: readActivityContent(data?.[locale] ?? data?.default) };
};
