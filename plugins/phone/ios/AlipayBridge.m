#import "AlipayBridge.h"
#import <AlipaySDK/AlipaySDK.h>

@implementation AlipayBridge

+ (void)pay:(NSString *)order scheme:(NSString *)scheme answer:(void (^)(NSString *))answer {
    [AlipaySDK.defaultService payOrder:order fromScheme:scheme callback:^(NSDictionary *result) {
        answer([NSString stringWithFormat:@"%@", result[@"resultStatus"]]);
    }];
}

/// Without a callback of its own the answer goes to that of `pay`.
+ (void)comeBack:(NSURL *)link {
    [AlipaySDK.defaultService processOrderWithPaymentResult:link standbyCallback:nil];
}

@end
