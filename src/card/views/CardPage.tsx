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
  /** A header button of 48 × 48 points. */
  end?: ReactNode;
  card_id: string | undefined;
  /** Content below the header, rendered after the card has loaded. */
  children: (card: Card) => ReactNode;
}

/** Page about a single card. Shows loading and errors itself. `children` must provide its own scroll view. */
export const CardPage = ({ title, end, card_id, children }: Props) => {
  const st = useStr();
  const { card, isLoading, error, refetch } = useCard(card_id);
  const fallback =
    isLoading || error ? (
      <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />
    ) : (
      <EmptyComponent
        text={st('card_unknown')}
        buttonText={st('card_see_all')}
        // "ARBITRAGE" is the earn tab, which contains the list of cards.
        onPress={() => navigate('main', { screen: 'ARBITRAGE', params: { screen: 'CARD' } })}
        style={{ paddingTop: 96, paddingHorizontal: 16 }}
      />
    );
  return (
    <View style={useStyle(styles).page}>
      <PageHeader title={title} end={end} />
      {card ? children(card) : <SignedInOnly>{fallback}</SignedInOnly>}
    </View>
  );
};

const styles = createStyles((t) => ({
  // Without `isolation`, elements with a negative z-index would be hidden behind the page's background on phones.
  page: { flex: 1, isolation: 'isolate', backgroundColor: t.bg },
}));
