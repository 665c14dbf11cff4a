import History from 'lucide-react-native/icons/history';
import { Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError, type QueryStatus } from '@/component/loading/PageLoadingOrError';

interface Props {
  title: string;
  /** Number of bots. Undefined while loading. */
  count?: number;
  /** Query of the list, to show its loading and error states. Only needed if `count` can be undefined. */
  query?: QueryStatus;
}

/** Header for a list of arbitrage bots. Replaces the list for guests, while loading, and if it is empty. */
export const ArbitrageOrderHeader = ({ title, count, query }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  if (!useIsLogin()) return <SignInUpView text={st('bot_list_guest')} />;
  return (
    <View>
      <View style={style.row}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        <TouchableOpacity role="link" onPress={() => navigate('FSAHistoryOrderPage')} style={style.history}>
          <History size={13} color={accent} />
          <Text style={style.link}>{st('word_history')}</Text>
        </TouchableOpacity>
      </View>
      {count === undefined && query && <PageLoadingOrError query={query} />}
      {count === 0 && (
        <EmptyComponent drawing="bot" text={st('arbitrage_none')} style={{ paddingVertical: 24 }} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  title: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  history: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  link: { ...font.label, color: t.accent },
}));
