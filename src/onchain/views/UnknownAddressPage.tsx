import type { ComponentProps } from 'react';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { Page } from '@/component/page/Page';
import { backToDiscover } from '@/onchain/backTo';

interface Props {
  title?: string;
  /** For a token, unless said. */
  text?: string;
  drawing?: ComponentProps<typeof EmptyComponent>['drawing'];
}

/** Stands where a link names no address, or where a browser has forgotten it. */
export const UnknownAddressPage = ({ title = '', text, drawing = 'sheet' }: Props) => {
  const st = useStr();
  return (
    <Page title={title}>
      <EmptyComponent
        drawing={drawing}
        text={text ?? st('onchain_token_no_address')}
        buttonText={st('onchain_tab_discover')}
        onPress={backToDiscover}
        style={{ paddingTop: 96, paddingHorizontal: 16 }}
      />
    </Page>
  );
};
