import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';

/** Above all pages and whatever lies over them. What is beside the children can be touched as before. */
export const OverAll = ({ children }: { children: ReactNode }) =>
  createPortal(
    <div
      style={{
        position: 'fixed',
        top: 0,
        left: 0,
        width: '100%',
        zIndex: 10_001,
        display: 'flex',
        justifyContent: 'center',
        pointerEvents: 'none',
      }}
    >
      {children}
    </div>,
    document.body,
  );
