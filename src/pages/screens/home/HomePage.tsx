import CircleUserRound from 'lucide-react-native/icons/circle-user-round';
import { Pressable, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { navigate } from '@/app/base/route/navigation';
import { useStr } from '@/app/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { ExchangeClock } from './ExchangeClock';

export default function HomePage() {
  const st = useStr();
  const style = useStyle(styles);
  const { c_292C33_FFFFFF: ink } = useTheme();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <View style={style.header}>
        <Text style={style.name} role="heading">
          Velkor
        </Text>
        <Pressable
          role="button"
          aria-label={st('home_account')}
          onPress={() => navigate('UserCenterPage')}
          style={style.account}
        >
          <CircleUserRound size={24} color={ink} />
        </Pressable>
      </View>
      <Text style={style.welcome}>{st('home_welcome')}</Text>
      <ExchangeClock />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.c_FFFFFF_121317, paddingHorizontal: 16 },
  header: { height: 48, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  name: { fontSize: 20, fontWeight: '600', color: t.c_292C33_FFFFFF },
  account: { width: 44, height: 44, alignItems: 'flex-end', justifyContent: 'center' },
  welcome: { fontSize: 14, color: t.c_6E727D_9AA0AA, marginBottom: 24 },
}));
