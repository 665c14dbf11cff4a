import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { canManageCard } from '@/card/kinds';
import type { Card } from '@/card/terms';
import { CardPage } from '@/card/views/CardPage';
import { EmptyComponent } from '@/component/loading/EmptyComponent';

interface Props {
  title: string;
  end?: ReactNode;
  card_id: string | undefined;
  /** The page also opens for a cancelled card, with which something is left to do here. */
  isForCancelled?: boolean;
  children: (card: Card) => ReactNode;
}

/** A page about a card's money, which is its owner's matter alone. */
export const OwnerPage = ({ isForCancelled = false, children, ...page }: Props) => {
  const st = useStr();
  return (
    <CardPage {...page}>
      {(card) =>
        canManageCard(card) || (isForCancelled && card.is_owner) ? (
          children(card)
        ) : (
          <EmptyComponent
            text={st(card.is_owner ? 'card_is_cancelled' : 'card_owner_only')}
            style={{ paddingTop: 96, paddingHorizontal: 16 }}
          />
        )
      }
    </CardPage>
  );
};
