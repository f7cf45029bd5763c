export const onboardingRoutes = {} as const;
export type OnboardingRoutes = typeof onboardingRoutes;
export const onboardingRights = {} as const;
