import { createElement } from 'react';

const ALLOWED = 'autoplay; encrypted-media; fullscreen; picture-in-picture';

/** Another site's page inside ours, as large as its parent. It can neither lead away from here nor read us. */
export const WebFrame = ({ url, title }: { url: string; title: string }) =>
  createElement('iframe', {
    src: url,
    title,
    allow: ALLOWED,
    sandbox: 'allow-scripts allow-same-origin allow-presentation allow-popups',
    referrerPolicy: 'strict-origin-when-cross-origin',
    style: { width: '100%', height: '100%', border: 0 },
  });
