/*
 * Shows the address book in two tabs, with a button that leads to the form for a new address.
 * `Content` loads the book and hands its entries to the list of all addresses, whereas the tab of
 * trusted addresses is rendered without any of this data.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { type SavedAddress, useAddressBook } from '@/wallet/addressBook/addressBook';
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
  const { data, isLoading, error, refetch } = useAddressBook();
  // "white": trusted addresses only.
  const [tab, setTab] = useState<'all' | 'white'>('all');
  // Replaces the tabs and the button too, but only if there is nothing to show: entries that were
  // loaded earlier stay visible when a later request fails.
  if (!data && !isLoading) return <PageLoadingOrError isLoading={false} error={error} onRetry={refetch} />;
  // Also reached during the first load. The list then gets an empty array, and `loading` tells it
  // that this isn't the final content.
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
      <PageFooter>
        <VButton
          type={VButtonType.primary}
          text={st('address_book_add')}
          onPress={() => navigate('AddressAddPage')}
        />
      </PageFooter>
    </>
  );
};

/** The user's saved addresses. */
export default function AddressBookPage() {
  // The query is in `Content` rather than here, so it doesn't start until `SignedInPage` renders
  // its children.
  return (
    <SignedInPage title={useStr()('address_book_title')}>
      <Content />
    </SignedInPage>
  );
}
