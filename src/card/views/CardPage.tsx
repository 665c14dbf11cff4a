import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Card } from '@/card/terms';
import { useCard } from '@/card/useCards';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';

interface Props {
  title: string;
  /** A button of 48 by 48 at the end of the header. */
  end?: ReactNode;
  card_id: string | undefined;
  /** All below the header, once the card is there. */
  children: (card: Card) => ReactNode;
}

/** A page about one card, which it waits for. Whatever scrolls, scrolls in `children`. */
export const CardPage = ({ title, end, card_id, children }: Props) => {
  const st = useStr();
  const { card, isLoading, error, refetch } = useCard(card_id);
  const others =
    isLoading || error ? (
      <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />
    ) : (
      <EmptyComponent
        text={st('card_unknown')}
        buttonText={st('card_see_all')}
        onPress={() => navigate('main', { screen: 'ARBITRAGE', params: { screen: 'CARD' } })}
        style={{ paddingTop: 96, paddingHorizontal: 16 }}
      />
    );
  return (
    <View style={useStyle(styles).page}>
      <PageHeader title={title} end={end} />
      {card ? children(card) : <SignedInOnly>{others}</SignedInOnly>}
    </View>
  );
};

const styles = createStyles((t) => ({
  // On phones, what lies behind the content would be behind the page's colour too.
  page: { flex: 1, isolation: 'isolate', backgroundColor: t.bg },
}));
