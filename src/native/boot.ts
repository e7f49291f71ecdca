/** The interface's page: settles the frame that it is shown in, then loads the app. */
await import('@/app/root/main');

export {};
