/** The facts that name and colour this build and point it at its service. */
export const brand = {
  codeName: 'tesk',
  displayName: 'Quenvix',
  shortName: 'Quenvix',
  sportsSectionName: 'Match Day',
  domain: import.meta.env.VITE_SERVICE_DOMAIN ?? 'quenvix.example',
  /** Where an open project publishes free channel lists; empty for none. */
  freeListsUrl: import.meta.env.VITE_FREE_LISTS_URL ?? 'https://iptv-org.github.io',
  sentryDsn: import.meta.env.VITE_SENTRY_DSN ?? '',
  appId: { android: 'app.quenvix', ios: 'app.quenvix', tizen: '', webos: '' },
  colors: {
    accent: '#E8B44A',
    accentAlt: '#4AA3E8',
    bg: '#0B0E14',
    surface: '#151A24',
    surfaceRaised: '#1D2432',
    textPrimary: '#F2F4F8',
    textSecondary: '#9AA3B2',
    danger: '#E85C4A',
    success: '#3FBF7F',
    live: '#E8484A',
  },
};

/** What the rest of the system reads; colours reach it through the theme. */
export const brandInfo = {
  codeName: brand.codeName,
  displayName: brand.displayName,
  shortName: brand.shortName,
  sportsSectionName: brand.sportsSectionName,
  domain: brand.domain,
  freeListsUrl: brand.freeListsUrl,
  appId: brand.appId,
};
