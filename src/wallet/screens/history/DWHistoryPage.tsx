import Download from 'lucide-react-native/icons/download';
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { NavigationHeader } from '@/component/header/NavigationHeader';
import { NewTabBarItem } from '@/component/tabs/tabView';
import { DepositHistoryList, WithdrawHistoryList } from './DWHistoryList';
import { ExchangeHistoryList } from './ExchangeHistoryList';
import { RedPacketHistory } from './RedPacketHistory';

const lists = {
  deposit: ['dw_history_deposits', DepositHistoryList],
  withdraw: ['dw_history_withdrawals', WithdrawHistoryList],
  conversion: ['dw_history_conversions', ExchangeHistoryList],
  red_packet: ['dw_history_red_packets', RedPacketHistory],
} as const;
type ListName = keyof typeof lists;
const isListName = (name: string): name is ListName => name in lists;

/** What has come in, gone out, and been turned into something else. */
export default function DWHistoryPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { top } = useSafeAreaInsets();
  const { type = 'deposit' } = useParams('dwHistory') ?? {};
  const [shown, setShown] = useState<ListName>(isListName(type) ? type : 'deposit');
  const List = lists[shown][1];
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <NavigationHeader
        title={st('dw_history_title')}
        rightComponent={
          <TouchableOpacity
            aria-label={st('withdraw_export')}
            onPress={() => navigate('TransactionExportPage')}
            style={style.export}
          >
            <Download size={20} color={accent} />
          </TouchableOpacity>
        }
      />
      <SignedInOnly>
        <View>
          <ScrollView
            horizontal
            role="tablist"
            showsHorizontalScrollIndicator={false}
            contentContainerStyle={style.tabs}
          >
            {Object.entries(lists).map(([name, [title]]) => (
              <NewTabBarItem
                key={name}
                tabKey={name}
                title={st(title)}
                selected={name === shown}
                onSelect={(key) => isListName(key) && setShown(key)}
              />
            ))}
          </ScrollView>
        </View>
        <List key={shown} />
      </SignedInOnly>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  export: { width: 44, height: 44, alignSelf: 'flex-end', alignItems: 'center', justifyContent: 'center' },
  tabs: { gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
}));
