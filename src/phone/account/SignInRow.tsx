/*
 * Shows a row that turns into the sign-in panel where it stands, and tells beginAt which page the
 * user is on while the panel is open.
 */
import { useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { PageName } from '@/phone/shell/routes';
import { Row } from '@/phone/ui/Row';
import { Block } from '@/phone/ui/Section';
import { AuthPanel } from './AuthPanel';
import { beginAt } from './FirstPage';

type SignInRowProps = { title: string; sub?: string; startsOpen?: boolean };

/** Where something needs an account: signing in happens in its place, and leads back there. */
export function SignInRow({ title, sub, startsOpen = false }: SignInRowProps) {
  const { t } = useTranslation();
  const page = useRoute().name as PageName;
  const [isOpen, setOpen] = useState(startsOpen);
  // beginAt gets null while closed, and what it returns serves as the effect's cleanup. The early
  // return below must stay after this hook.
  useEffect(() => beginAt(isOpen ? page : null), [isOpen, page]);
  // A panel that starts open doesn't take the focus, not even when reopened after a cancel.
  if (!isOpen) return <Row leadsOn title={title} sub={sub} onPress={() => setOpen(true)} />;
  return (
    <Block>
      <AuthPanel autoFocus={!startsOpen} skipLabel={t('common.cancel')} onSkip={() => setOpen(false)} />
    </Block>
  );
}
