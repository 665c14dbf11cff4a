import GraduationCap from 'lucide-react-native/icons/graduation-cap';
import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { spotGrids } from '@/bot/list/botTabs';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botQueryKey } from '@/bot/live/botOrders';
import { showAbout } from '@/bot/screens/create/about/showAbout';
import { findBotKind } from '@/bot/screens/create/botKinds';
import { useQuery } from '@/network/query/useQuery';
import { Constants } from '@/platform/build/constants';
import { EntryRow } from './EntryRow';

/** Returns whether the user has ever had a spot grid, also a closed one. Undefined while loading and for guests. */
export const useHadCreateGridOrder = (): boolean | undefined => {
  const isSignedIn = useIsLogin();
  const { data } = useQuery({
    key: [...botQueryKey, 'hadGrid'],
    queryFn: () =>
      queryAllBotOrdersV5({ orderTypes: spotGrids }).pipe(map(({ orders }) => orders.length > 0)),
    enabled: isSignedIn,
  });
  return isSignedIn ? data : undefined;
};

/** Introduction to grids for users who have never had one. */
export const AcademyGuide = () => {
  const st = useStr();
  const kind = findBotKind('grid_v5');
  // Dunra is another edition of the app.
  if (useHadCreateGridOrder() !== false || Constants.isDunra || !kind) return null;
  return (
    <EntryRow icon={GraduationCap} title={st('trade_bot_academy_title')} onPress={() => showAbout(kind)} />
  );
};
