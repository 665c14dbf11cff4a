import Plus from 'lucide-react-native/icons/plus';
import { useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageToCome } from '@/component/loading/PageToCome';
import { type SavedAddress, useAddressBook } from '@/wallet/addressBook/AddressBookUtils';
import { BaseAddressBookList } from './BaseAddressBookList';
import { TextTabs } from './TextTabs';
import { WhiteAddressBookPage } from './WhiteAddressBookPage';

const AllAddressBookPage = ({ loading, addressBook }: { loading: boolean; addressBook: SavedAddress[] }) => (
  <View style={{ flex: 1 }}>
    <BaseAddressBookList type="all" {...{ loading, addressBook }} />
  </View>
);

const Content = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { whiteFont } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { data, isLoading, error, refetch } = useAddressBook();
  const [tab, setTab] = useState<'all' | 'white'>('all');
  if (!data && !isLoading) return <PageToCome isLoading={false} error={error} onRetry={refetch} />;
  return (
    <>
      <TextTabs
        tabs={{ all: st('address_book_all'), white: st('address_book_white') }}
        value={tab}
        onChange={setTab}
      />
      {tab === 'all' ? (
        <AllAddressBookPage loading={isLoading} addressBook={data?.entries ?? []} />
      ) : (
        <WhiteAddressBookPage />
      )}
      <TouchableOpacity
        aria-label={st('address_book_add')}
        onPress={() => navigate('AddressAddPage')}
        style={[style.add, { bottom: bottom + 16 }]}
      >
        <Plus size={24} color={whiteFont} />
      </TouchableOpacity>
    </>
  );
};

/** Where the user sends coins. */
export default function AddressBookPage() {
  return (
    <SignedInPage title={useStr()('address_book_title')}>
      <Content />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  add: {
    position: 'absolute',
    end: 16,
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.action,
  },
}));
