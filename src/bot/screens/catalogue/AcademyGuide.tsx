import GraduationCap from 'lucide-react-native/icons/graduation-cap';
import { Text, View } from 'react-native';
import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { spotGrids } from '@/bot/list/botTabs';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botQueryKey } from '@/bot/live/botOrders';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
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

const steps = ['academy_step_range', 'academy_step_buys', 'academy_step_risk'] as const;

const AcademySheet = ({ onClose }: { onClose: () => void }) => {
  const style = useStyle(styles);
  const st = useStr();
  return (
    <SheetFrame
      title={st('trade_bot_academy_title')}
      actions={[{ text: st('got_it_title'), onPress: onClose }]}
    >
      <View style={style.steps}>
        {steps.map((step, index) => (
          <View key={step} style={style.step}>
            <Text style={style.number}>{index + 1}</Text>
            <Text style={style.text}>{st(step)}</Text>
          </View>
        ))}
      </View>
    </SheetFrame>
  );
};

/** Introduction to grids for users who have never had one. */
export const AcademyGuide = () => {
  const st = useStr();
  // Dunra is another edition of the app.
  if (useHadCreateGridOrder() !== false || Constants.isDunra) return null;
  return (
    <EntryRow
      icon={GraduationCap}
      title={st('trade_bot_academy_title')}
      onPress={() => showDialog(presentInSheet(), ({ leave }) => <AcademySheet onClose={leave} />)}
    />
  );
};

const styles = createStyles((t) => ({
  steps: { gap: 16 },
  step: { flexDirection: 'row', gap: 12 },
  number: { width: 20, ...font.large, fontWeight: '600', color: t.action },
  text: { flex: 1, ...font.body, color: t.accent },
}));
